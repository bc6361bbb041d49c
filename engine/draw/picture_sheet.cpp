#include "engine/draw/picture_sheet.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>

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
    if (!Gpu::IsThere()) return 0;
    if (sharp.IsWhole()) return sharp.Handle();
    const auto begin = std::chrono::steady_clock::now();
    isMissed = !sharp.TakesMemory();
    if (isMissed && !isInPassing) TakeRoom();
    const unsigned handle = (isInPassing ? blurred : sharp).Handle();
    waited += std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    return handle;
}

double PictureSheet::TakeWait() { return std::exchange(waited, 0); }

bool PictureSheet::Prepare() {
    if (sharp.TakesMemory() || !Gpu::IsThere()) return false;
    TakeRoom();
    sharp.Prepare();
    return true;
}

void PictureSheet::TakeRoom() {
    isMissed = false;
    LetGo();
    MakeRoom(Bytes());
    TakingMemory().push_back(this);
}

void PictureSheet::LetGo() {
    sharp.LetGo();
    std::erase(TakingMemory(), this);
}

size_t PictureSheet::Taken() {
    size_t bytes = 0;
    for (const PictureSheet* sheet : TakingMemory())
        if (sheet->sharp.TakesMemory()) bytes += sheet->Bytes();
    return bytes;
}

void PictureSheet::MakeRoom(size_t bytes) {
    while (!TakingMemory().empty() && Taken() + bytes > Room) {
        auto unseenFor = [](const PictureSheet* s) {
            return s->sharp.IsComing() ? 0 : std::abs(Time::UnscaledNow() - s->seen);
        };
        // Of those that nobody has seen yet, the one that was loaded last: it matters least.
        PictureSheet* oldest = *std::max_element(TakingMemory().rbegin(), TakingMemory().rend(),
                                                 [&](auto* a, auto* b) { return unseenFor(a) < unseenFor(b); });
        if (unseenFor(oldest) < lately) return;
        oldest->LetGo();
    }
}
