#pragma once
#include "engine/math/color.h"

// The first three ranks shine in colours of their own.
struct WLBRankColors {
    Color rank1Color{1, 0.84f, 0, 1}, rank2Color{0.75f, 0.75f, 0.75f, 1}, rank3Color{0.8f, 0.5f, 0.2f, 1};
    Color normalRankColor{1, 1, 1, 1};

    Color Of(int rank) const {
        return rank == 1 ? rank1Color : rank == 2 ? rank2Color : rank == 3 ? rank3Color : normalRankColor;
    }
};
