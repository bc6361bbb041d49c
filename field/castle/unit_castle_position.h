#pragma once
#include "engine/math/vector.h"

// A unit of the player, as its place in the catalogue of units, and the cell in whose room it stands.
struct UnitCastlePosition {
    int unitIndex = 0;
    Vec2 position;

    static void Fields(auto& field) {
        field("unitIndex", &UnitCastlePosition::unitIndex)("position", &UnitCastlePosition::position);
    }
};
