#pragma once
#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/draw/packed_picture.h"
#include "engine/draw/packed_texture.h"
#include "engine/draw/texture.h"

// One of the large pictures into which the build packs the small ones. It takes memory only while it is seen, and as
// long after as nothing else needs the room. Whoever draws with it finds it whole. Only frames that pass by at once
// don't wait for it: they show it blurred until it has come.
class PictureSheet : public Texture {
public:
    PictureSheet(const std::string& file, int width, int height)
        : Texture(width, height),
          sharp(file, width, height, 0),
          blurred(file, width, height, PackedPicture::Blurring) {}
    ~PictureSheet() override { LetGo(); }

    unsigned Handle() override;
    bool IsUsable() const override { return true; }

    // While this lives, its thread draws one of many frames in a second.
    class InPassing {
    public:
        explicit InPassing(bool isSo) : before(std::exchange(isInPassing, isSo)) {}
        ~InPassing() { isInPassing = before; }
        InPassing(const InPassing&) = delete;

    private:
        const bool before;
    };

    // Has it loaded backstage: then it is whole when it comes into sight. False when it is there, or on its way.
    bool Prepare();
    // The same for what stands in for it, which stays for good.
    void PrepareBlurred() {
        if (Gpu::IsThere()) blurred.Prepare();
    }
    void LetGo();
    // Whether it was seen blurred, and nobody has had it loaded since.
    bool IsMissed() const { return isMissed; }
    // The memory it takes when it is there.
    size_t Bytes() const { return size_t(Width()) * size_t(Height()) * 21 / 4; }

    static constexpr size_t Room = 98 << 20;  // in bytes, for all that are sharp
    // So much more fits without sending one away.
    static size_t FreeRoom() { return Room - std::min(Room, Taken()); }
    // Those go that nobody has seen for the longest time, until the rest and so many bytes more fit.
    static void MakeRoom(size_t bytes = 0);
    // How many seconds somebody had to wait for one since the last call of this.
    static double TakeWait();

private:
    static size_t Taken();
    void TakeRoom();

    static inline thread_local bool isInPassing = false;

    PackedTexture sharp, blurred;
    bool isMissed = false;
    double seen = -INFINITY;  // when, in seconds
};
