#pragma once
#include <cmath>

#include "engine/draw/packed_picture.h"
#include "engine/draw/texture.h"
#include "engine/object/time.h"

// One of the large pictures into which the build packs the small ones. It takes memory only while it is seen or soon
// may be: whoever draws with it finds it whole.
class PictureSheet : public Texture {
public:
    PictureSheet(std::string file, int width, int height) : Texture(width, height), file(std::move(file)) {}

    unsigned Handle() override;
    bool IsUsable() const override { return true; }

    // Loads a strip more; false when nothing is missing.
    bool LoadOn();
    bool IsLoaded() const { return IsMade() && !coming; }
    void LetGo();
    // The memory it takes, and else would take.
    size_t Bytes() const { return size_t(Width()) * size_t(Height()) * 21 / 4; }
    bool TakesMemory() const { return IsMade(); }

    // In seconds.
    double UnseenFor() const { return std::abs(Time::UnscaledNow() - seen); }

private:
    std::string file;
    std::optional<PackedPicture> coming;
    double seen = 0;
};
