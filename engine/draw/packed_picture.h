#pragma once
#include <istream>
#include <string>

#include "engine/draw/image.h"

// A picture as the build leaves it: what the graphics card takes, each size half of the next one, in strips that unpack
// faster than a disk could read them. Its own size is told elsewhere.
class PackedPicture {
public:
    static constexpr int Sizes = 3;     // in which it is shown
    static constexpr int Blurring = 2;  // so many sizes smaller it stands in for itself, in as many sizes
    static std::string Pack(const Image& image);

    PackedPicture(std::istream& file, int width, int height) : file(file), width(width), height(height) {}

    struct Strip {
        int size = 0;  // 0 is the full one, each next one half of it
        int top = 0;
        Image image;
    };
    // Which size comes next: the smallest one first, and below 0 none any more.
    int NextSize() const { return size; }
    // Each size comes from its top on. A strip stays until the next one is asked for. Throws when the file is broken.
    const Strip& Next();

private:
    std::istream& file;
    std::string packed;
    Strip strip;
    int width, height, size = Sizes + Blurring - 1, top = 0;
};
