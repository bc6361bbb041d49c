#include "engine/draw/picture_sheet.h"

#include "engine/base/log.h"
#include "engine/data/paths.h"

unsigned PictureSheet::Handle() {
    seen = Time::UnscaledNow();
    while (LoadOn()) continue;
    return Texture::Handle();
}

bool PictureSheet::LoadOn() {
    if (IsLoaded() || !Gpu::IsThere()) return false;
    if (!IsMade()) {
        Make(PackedPicture::Sizes, Edges::Clamp);
        coming.emplace(ReadFile(Paths::Built() / "art" / file).value_or(""), Width(), Height());
    }
    std::optional<PackedPicture::Strip> strip;
    Log::Guard("Loading " + file, [&] { strip = coming->Next(); });
    if (strip)
        FillSmaller(strip->size, 0, strip->top, strip->image.width, strip->image.height, strip->image.pixels.data());
    else
        coming.reset();
    return strip.has_value();
}

void PictureSheet::LetGo() {
    coming.reset();
    Drop();
}
