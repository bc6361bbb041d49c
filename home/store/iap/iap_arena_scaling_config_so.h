#pragma once
#include <memory>
#include <vector>

#include "core/known_things.h"

namespace Ravelok {

// How much more packs hold in some arenas, the first and the last of them included.
struct ArenaRangeMultiplier {
    int startArena = 0, endArena = 4;
    float softCurrencyMultiplier = 1, wildCardMultiplier = 1;

    static void Fields(auto& field) {
        using A = ArenaRangeMultiplier;
        field("startArena", &A::startArena, Known::Arena)("endArena", &A::endArena, Known::Arena);
        field("softCurrencyMultiplier", &A::softCurrencyMultiplier)("wildCardMultiplier", &A::wildCardMultiplier);
    }
};

// By how much the coins, wood and wild cards of the shop grow with the player. Gems never do.
// Where ranges overlap, the first one counts.
struct IAPArenaScalingConfigSO {
    std::vector<ArenaRangeMultiplier> arenaRanges{{0, 4, 0.5f, 0.5f}, {5, 9, 1, 1}, {10, 19, 2, 1.5f}, {20, 24, 3, 2}};
    float defaultSoftCurrencyMultiplier = 1, defaultWildCardMultiplier = 1;
    int roundToNearest = 5;

    // The table of the running game; none before the economy has brought it.
    static std::shared_ptr<const IAPArenaScalingConfigSO> Instance();

    float GetSoftCurrencyMultiplier(int arenaIndex) const;
    float GetWildCardMultiplier(int arenaIndex) const;
    int ApplySoftCurrencyScaling(int baseAmount, int arenaIndex) const;
    int ApplyWildCardScaling(int baseAmount, int arenaIndex) const;

    static void Fields(auto& field) {
        using C = IAPArenaScalingConfigSO;
        field("arenaRanges", &C::arenaRanges)("defaultSoftCurrencyMultiplier", &C::defaultSoftCurrencyMultiplier);
        field("defaultWildCardMultiplier", &C::defaultWildCardMultiplier)("roundToNearest", &C::roundToNearest);
    }

private:
    const ArenaRangeMultiplier* RangeOf(int arenaIndex) const;
    int Scale(int baseAmount, float multiplier) const;
};

}  // namespace Ravelok
