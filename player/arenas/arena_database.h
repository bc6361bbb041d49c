#pragma once
#include "player/arenas/arena_data.h"

// All arenas in their order: Assets<ArenaDatabase>::Load("config/arenas").
struct ArenaDatabase {
    std::vector<ArenaData> arenas;
    static void Fields(auto& field) { field("arenas", &ArenaDatabase::arenas); }
};
