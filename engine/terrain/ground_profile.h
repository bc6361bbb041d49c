#pragma once
#include <vector>

#include "engine/math/color.h"

// What a piece of ground is made of, seen from its surface downwards: an ink line, bright
// grass, darker grass, and the earth below.
struct GroundProfile {
    struct Band {
        float from, to;  // units below the surface; negative ones stand above it
        Color color;
    };
    std::vector<Band> bands;  // later ones cover earlier ones
    Color earth;
};
