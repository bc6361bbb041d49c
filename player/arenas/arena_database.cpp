#include "player/arenas/arena_database.h"

#include "engine/base/format.h"
#include "engine/data/assets.h"

std::shared_ptr<const ArenaDatabase> ArenaDatabase::Load() {
    auto database = Assets<ArenaDatabase>::Load("config/arenas");
    if (!database) return nullptr;
    auto& arenas = database->arenas;
    for (size_t i = 0; i < arenas.size(); ++i) {
        if (i > 0 && arenas[i].trophiesRequired <= arenas[i - 1].trophiesRequired)
            Log::Error(Format("config/arenas.json: arenas[{0}] begins before the end of the one before", i));
        arenas[i].arenaIndex = int(i);
        arenas[i].maxTrophies = i + 1 < arenas.size() ? arenas[i + 1].trophiesRequired : ArenaData::openEnd;
        arenas[i].rewardsPerArena = int(arenas[i].rewards.size());
    }
    return database;
}
