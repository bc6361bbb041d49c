#include "engine/draw/picture_sheet.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/draw/drawing_turn.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/warm_memory.h"
#include "engine/object/time.h"

namespace {

constexpr double lately = 2;  // seconds: what was seen since then is on the screen, or comes back to it

double waited = 0;  // in seconds

std::vector<PictureSheet*>& TakingMemory() {
    static auto& sheets = *new std::vector<PictureSheet*>;
    return sheets;
}

}  // namespace

unsigned PictureSheet::Handle() {
    seen = Time::UnscaledNow();
    if (Gpu::IsThere() && (IsComing() || !IsMade())) Hurry();
    return Texture::Handle();
}

void PictureSheet::Hurry() {
    const auto begin = std::chrono::steady_clock::now();
    if (coming.valid()) DrawingTurn::LetPass(coming);
    if (!IsMade()) {
        TakeRoom();
        WarmMemory::Release();
        Load();
    }
    waited += std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

double PictureSheet::TakeWait() { return std::exchange(waited, 0); }

bool PictureSheet::Prepare() {
    if (TakesMemory() || !Gpu::IsThere()) return false;
    TakeRoom();
    coming = Backstage::Do([this] { Load(); });
    return true;
}

void PictureSheet::TakeRoom() {
    LetGo();
    MakeRoom(Bytes());
    TakingMemory().push_back(this);
}

void PictureSheet::Load() {
    Make(PackedPicture::Sizes, Edges::Clamp);
    Log::Guard("Loading " + file, [this] {
        PackedPicture packed(ReadFile(Paths::Built() / "art" / file).value_or(""), Width(), Height());
        while (const auto strip = packed.Next()) {
            const DrawingTurn turn;
            FillSmaller(strip->size, 0, strip->top, strip->image.width, strip->image.height,
                        strip->image.pixels.data());
        }
    });
}

void PictureSheet::LetGo() {
    if (coming.valid()) DrawingTurn::LetPass(coming);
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
        auto unseenFor = [](const PictureSheet* s) {
            return s->IsComing() ? 0 : std::abs(Time::UnscaledNow() - s->seen);
        };
        // Of those that nobody has seen yet, the one that was loaded last: it matters least.
        PictureSheet* oldest = *std::max_element(TakingMemory().rbegin(), TakingMemory().rend(),
                                                 [&](auto* a, auto* b) { return unseenFor(a) < unseenFor(b); });
        if (unseenFor(oldest) < lately) return;
        oldest->LetGo();
    }
}
