#include "player/arenas/trophy_config_so.h"

#include <algorithm>

#include "core/game_settings.h"

ArenaTrophyItem TrophyConfigSO::GetArena(int arenaIndex) const {
    static const std::vector<ArenaTrophyItem> fastStart{{35, -10}, {60, -11}, {50, -12}, {40, -13}};

    if (arenas.empty()) return {30, -30};
    bool isFast = Ravelok::FasterLowerArenaProgression::GetConfig()->isFasterLowerArenaProgression;
    if (isFast && arenaIndex >= 0 && arenaIndex < int(fastStart.size())) return fastStart[size_t(arenaIndex)];
    return arenas[size_t(std::clamp(arenaIndex, 0, int(arenas.size()) - 1))];
}
