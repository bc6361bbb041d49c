#include "engine/draw/picture_sheet.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fstream>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/draw/drawing_turn.h"
#include "engine/object/time.h"

namespace {

constexpr double lately = 2;  // seconds: what was seen since then is on the screen, or comes back to it

double waited = 0;  // in seconds

std::vector<PictureSheet*>& TakingMemory() {
    static auto& sheets = *new std::vector<PictureSheet*>;
    return sheets;
}

}  // namespace

// It has as many sizes as a sheet: for another kind of texture the driver would build all shaders anew.
class PictureSheet::Blurred : public Texture {
public:
    explicit Blurred(const PictureSheet& sheet)
        : Texture(std::max(1, sheet.Width() >> PackedPicture::Blurring),
                  std::max(1, sheet.Height() >> PackedPicture::Blurring)) {
        Make(PackedPicture::Sizes, Edges::Clamp);
        sheet.Unpack(PackedPicture::Blurring, [this](const PackedPicture::Strip& strip) {
            FillSmaller(strip.size - PackedPicture::Blurring, strip.top, strip.image);
        });
    }
};

unsigned PictureSheet::Handle() {
    seen = Time::UnscaledNow();
    if (!Gpu::IsThere()) return 0;
    if (IsComing() || !IsMade()) {
        const auto begin = std::chrono::steady_clock::now();
        if (isInPassing)
            Prepare();
        else
            Finish();
        if (IsComing() && !(blurred && blurred->IsUsable())) blurred = std::make_unique<Blurred>(*this);
        waited += std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    }
    if (IsComing()) return blurred->Handle();
    blurred = nullptr;
    return Texture::Handle();
}

void PictureSheet::Finish() {
    if (coming.valid()) DrawingTurn::LetPass(coming);
    if (IsMade()) return;
    TakeRoom();
    Load();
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
    Unpack(0, [this](const PackedPicture::Strip& strip) {
        if (strip.size < PackedPicture::Sizes) FillSmaller(strip.size, strip.top, strip.image);
    });
}

void PictureSheet::Unpack(int largest, const std::function<void(const PackedPicture::Strip&)>& take) const {
    Log::Guard("Loading " + file, [&] {
        std::ifstream packed(Paths::Built() / "art" / file, std::ios::binary);
        PackedPicture picture(packed, Width(), Height());
        while (picture.NextSize() >= largest) {
            const PackedPicture::Strip& strip = picture.Next();
            const DrawingTurn turn;
            take(strip);
        }
    });
}

void PictureSheet::LetGo() {
    if (coming.valid()) DrawingTurn::LetPass(coming);
    blurred = nullptr;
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
