#pragma once
#include "field/castle/castle_grid.h"

// The plan of a test castle: a plain block of one level in the middle of the grid.
struct UnitDestructionTestingGroundsCastleGridBuilder {
    static constexpr int largest = CastleGrid::size - 2;

    static CastleGrid BuildGrid(int widthChunks, int heightChunks, int tier);
};
