/*
 * Stores one alpha byte per pixel, taken from a picture or filled evenly, and can shrink itself to
 * half the size.
 */
#include "engine/destructible/alpha_mask.h"

#include <algorithm>

AlphaMask::AlphaMask(int width, int height, uint8_t alpha)
    : width(width),
      height(height),
      solidCount(alpha >= SolidFrom ? width * height : 0),
      pixels(size_t(width) * size_t(height), alpha) {}

AlphaMask::AlphaMask(const Image& picture) : AlphaMask(picture.width, picture.height) {
    // Rows are turned over: with height 4, row 0 takes the picture's row 3.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) Set(IndexOf(x, y), picture.At(x, height - 1 - y).a);
}

void AlphaMask::Halve() {
    // Rounded up, so an odd last column survives: width 5 becomes 3.
    AlphaMask half((width + 1) / 2, (height + 1) / 2);
    half.sharpness = sharpness * 2;
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            int sum = At(2 * x, 2 * y) + At(2 * x + 1, 2 * y) + At(2 * x, 2 * y + 1) + At(2 * x + 1, 2 * y + 1);
            // Adding 2 rounds to the nearest: a sum of 510 gives 128, not 127.
            half.Set(half.IndexOf(x, y), uint8_t((sum + 2) / 4));
        }
    *this = std::move(half);
}

AlphaMask AlphaMask::EmptyCopy() const {
    AlphaMask copy(width, height);
    copy.sharpness = sharpness;
    return copy;
}
