#pragma once
#include <vector>

#include "engine/math/color.h"

// Colours that flow into each other from 0 to 1. Opacity has keys of its own. Beyond the
// outermost keys their colour goes on.
class Gradient {
public:
    struct ColorKey {
        float at = 0;
        Color color;  // its opacity does not count
    };
    struct AlphaKey {
        float at = 0;
        float alpha = 1;
    };

    // White.
    Gradient() = default;
    // Keys in any order. Without alpha keys it is opaque.
    explicit Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas = {});
    // From one colour to the other, their opacity too.
    Gradient(Color from, Color to);

    Color At(float t) const;

private:
    std::vector<ColorKey> colors;
    std::vector<AlphaKey> alphas;
};
