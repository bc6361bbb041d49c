#pragma once
#include <string>

#include "engine/draw/image.h"

// A picture as the build leaves it: what the graphics card takes, in full, half and quarter size, in strips that unpack
// faster than a disk could read them. Its own size is told elsewhere.
class PackedPicture {
public:
    static constexpr int Sizes = 3;
    static std::string Pack(const Image& image);

    PackedPicture(std::string bytes, int width, int height) : bytes(std::move(bytes)), width(width), height(height) {}

    struct Strip {
        int size = 0;  // 0 is the full one, each next one half of it
        int top = 0;
        Image image;
    };
    // The full size from its top, then the smaller ones; none after the last. Stays until the next one is asked for.
    // Throws when the file is broken.
    const Strip* Next();

private:
    std::string bytes;
    Strip strip;
    int width, height, size = 0, top = 0;
    size_t place = 0;
};
