#pragma once
#include <cstdlib>
#include <functional>
#include <numeric>

#include "engine/draw/image.h"

// How many pixels of two pictures differ. Rounding doesn't count.
inline long Difference(const Image& a, const Image& b) {
    auto isNear = [](int x, int y) { return std::abs(x - y) <= 2; };
    return std::inner_product(
        a.pixels.begin(), a.pixels.end(), b.pixels.begin(), 0L, std::plus(),
        [&](Color32 x, Color32 y) { return isNear(x.r, y.r) && isNear(x.g, y.g) && isNear(x.b, y.b) ? 0 : 1; });
}
