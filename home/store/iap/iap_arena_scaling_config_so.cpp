#include "home/store/iap/iap_arena_scaling_config_so.h"

#include "engine/math/numbers.h"
#include "player/purse/economy_controller.h"

namespace Ravelok {

std::shared_ptr<const IAPArenaScalingConfigSO> IAPArenaScalingConfigSO::Instance() {
    auto economy = EconomyController::Instance();
    return economy ? economy->iapArenaScalingConfig : nullptr;
}

const ArenaRangeMultiplier* IAPArenaScalingConfigSO::RangeOf(int arenaIndex) const {
    for (const ArenaRangeMultiplier& range : arenaRanges)
        if (range.startArena <= arenaIndex && arenaIndex <= range.endArena) return &range;
    return nullptr;
}

float IAPArenaScalingConfigSO::GetSoftCurrencyMultiplier(int arenaIndex) const {
    auto range = RangeOf(arenaIndex);
    return range ? range->softCurrencyMultiplier : defaultSoftCurrencyMultiplier;
}

float IAPArenaScalingConfigSO::GetWildCardMultiplier(int arenaIndex) const {
    auto range = RangeOf(arenaIndex);
    return range ? range->wildCardMultiplier : defaultWildCardMultiplier;
}

int IAPArenaScalingConfigSO::ApplySoftCurrencyScaling(int baseAmount, int arenaIndex) const {
    return Scale(baseAmount, GetSoftCurrencyMultiplier(arenaIndex));
}

int IAPArenaScalingConfigSO::ApplyWildCardScaling(int baseAmount, int arenaIndex) const {
    return Scale(baseAmount, GetWildCardMultiplier(arenaIndex));
}

// To whole steps; too little for one stays as it is.
int IAPArenaScalingConfigSO::Scale(int baseAmount, float multiplier) const {
    const float scaled = multiplier * float(baseAmount);
    const int step = std::max(roundToNearest, 1);
    const int result = step * RoundToInt(scaled / float(step));
    return result > 0 ? result : baseAmount;
}

}  // namespace Ravelok
