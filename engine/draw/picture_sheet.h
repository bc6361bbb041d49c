#pragma once
#include "engine/draw/packed_picture.h"
#include "engine/draw/texture.h"
#include "engine/draw/warm_memory.h"

// One of the large pictures into which the build packs the small ones. Whoever draws with it finds it whole; and it
// takes memory only while it is seen, and as long after as nothing else needs the room.
class PictureSheet : public Texture {
public:
    PictureSheet(std::string file, int width, int height) : Texture(width, height), file(std::move(file)) {}
    ~PictureSheet() override { LetGo(); }

    unsigned Handle() override;
    bool IsUsable() const override { return true; }

    // Does a little more of the work; false when nothing is missing.
    bool LoadOn();
    void LetGo();
    // Whether it is there, at least in part, or would be without sending another one away.
    bool HasRoom() const { return TakesMemory() || Taken() + Bytes() <= Room; }
    // The memory it takes when it is there.
    size_t Bytes() const { return size_t(Width()) * size_t(Height()) * 21 / 4; }

    static constexpr size_t Room = 120 << 20;  // in bytes, for all of them
    // Those go that nobody has seen for the longest time, until the rest and so many bytes more fit.
    static void MakeRoom(size_t bytes = 0);

private:
    static size_t Taken();
    bool TakesMemory() const { return IsMade() || warming; }
    void Begin();

    std::string file;
    std::optional<WarmMemory> warming;    // first
    std::optional<PackedPicture> coming;  // then
    double seen = 0;                      // when, in seconds
};
