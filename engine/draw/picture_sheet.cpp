#include "engine/draw/picture_sheet.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/object/time.h"

namespace {

constexpr double lately = 2;  // seconds: what was seen since then is on the screen, or comes back to it

std::vector<PictureSheet*>& TakingMemory() {
    static auto& sheets = *new std::vector<PictureSheet*>;
    return sheets;
}

}  // namespace

unsigned PictureSheet::Handle() {
    seen = Time::UnscaledNow();
    while (LoadOn()) continue;
    return Texture::Handle();
}

bool PictureSheet::LoadOn() {
    if ((IsMade() && !coming) || !Gpu::IsThere()) return false;
    if (!IsMade()) {
        Begin();
        return true;
    }
    std::optional<PackedPicture::Strip> strip;
    Log::Guard("Loading " + file, [&] { strip = coming->Next(); });
    if (strip)
        FillSmaller(strip->size, 0, strip->top, strip->image.width, strip->image.height, strip->image.pixels.data());
    else
        coming.reset();
    return strip.has_value();
}

void PictureSheet::Begin() {
    if (!warming) {
        LetGo();
        MakeRoom(Bytes());
        TakingMemory().push_back(this);
        warming.emplace(Gpu::IsSoftware() ? Bytes() : 0);  // others have memory of their own
    }
    if (warming->Touch()) return;
    warming.reset();
    Make(PackedPicture::Sizes, Edges::Clamp);
    coming.emplace(ReadFile(Paths::Built() / "art" / file).value_or(""), Width(), Height());
}

void PictureSheet::LetGo() {
    warming.reset();
    coming.reset();
    Drop();
    std::erase(TakingMemory(), this);
}

size_t PictureSheet::Taken() {
    size_t bytes = 0;
    for (const PictureSheet* sheet : TakingMemory())
        if (sheet->TakesMemory()) bytes += sheet->Bytes();
    return bytes;
}

void PictureSheet::MakeRoom(size_t bytes) {
    while (!TakingMemory().empty() && Taken() + bytes > Room) {
        auto unseenFor = [](const PictureSheet* s) { return std::abs(Time::UnscaledNow() - s->seen); };
        PictureSheet* oldest = *std::max_element(TakingMemory().begin(), TakingMemory().end(),
                                                 [&](auto* a, auto* b) { return unseenFor(a) < unseenFor(b); });
        if (unseenFor(oldest) < lately) return;
        oldest->LetGo();
    }
}
