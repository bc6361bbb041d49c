#pragma once
#include <optional>

#include "field/castle/castle_grid.h"

// The player's castle as the save keeps it.
struct CastleSave {
    // None before the first game, and where nothing is left of it.
    static std::optional<CastleGrid> Load();
    static void Save(const CastleGrid& grid);
};
