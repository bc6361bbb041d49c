#pragma once
#include <memory>

#include "core/known_things.h"
#include "player/arenas/arena_data.h"

// All arenas in their order.
struct ArenaDatabase {
    std::vector<ArenaData> arenas;
    static void Fields(auto& field) { field("arenas", &ArenaDatabase::arenas, Known::New(Known::Arena)); }

    // From content/config/arenas.json. There an arena says only where it begins and what it pays. Its place, its end
    // and the length of its track follow from the list, so that a new one can be put anywhere.
    static std::shared_ptr<const ArenaDatabase> Load();
};
