#pragma once
#include <cstdint>
#include <vector>

#include "engine/draw/image.h"

// What is left of a thing that can be shot to pieces: one opacity for each of its pixels.
//
// The mask decides everything, health, colliders and pieces; the screen only shows it. The
// number of solid pixels is kept up to date with every change. Its rows count from the
// bottom, as the world does.
class AlphaMask {
public:
    static constexpr uint8_t SolidFrom = 128;

    AlphaMask() = default;
    AlphaMask(int width, int height, uint8_t alpha = 0);
    explicit AlphaMask(const Image& picture);

    // Halves both sides. The edges get softer by it; whoever shows the mask multiplies its
    // contrast by the sharpness, which doubles, to make them as crisp as before.
    void Halve();
    int Sharpness() const { return sharpness; }

    int Width() const { return width; }
    int Height() const { return height; }
    int SolidCount() const { return solidCount; }
    const std::vector<uint8_t>& Pixels() const { return pixels; }

    int IndexOf(int x, int y) const { return y * width + x; }
    // Beyond its borders a mask is empty.
    uint8_t At(int x, int y) const {
        return x >= 0 && y >= 0 && x < width && y < height ? pixels[size_t(IndexOf(x, y))] : 0;
    }
    bool IsSolid(int x, int y) const { return At(x, y) >= SolidFrom; }
    void Set(int index, uint8_t alpha) {
        uint8_t& pixel = pixels[size_t(index)];
        solidCount += int(alpha >= SolidFrom) - int(pixel >= SolidFrom);
        pixel = alpha;
    }

    // An empty mask of the same size and sharpness.
    AlphaMask EmptyCopy() const;

    friend bool operator==(const AlphaMask&, const AlphaMask&) = default;

private:
    int width = 0, height = 0, solidCount = 0, sharpness = 1;
    std::vector<uint8_t> pixels;
};
