#include "home/store/events/arena_reward_scaler.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "player/arenas/arena_progression_controller.h"

namespace MonetizationEvents {

float ArenaRewardScalingConfigSO::GetMultiplier(int arenaIndex, bool isPremiumCurrency) const {
    if (arenaIndex < noScalingArenaCount) return 1;
    const float last = isPremiumCurrency ? lastArenaPremiumMultiplier : lastArenaNormalMultiplier;
    if (arenaIndex >= lastArenaIndex) return last;
    return Lerp(1, last, float(arenaIndex - noScalingArenaCount) / float(lastArenaIndex - noScalingArenaCount));
}

int ArenaRewardScaler::GetScaledAmount(int baseAmount, int arenaIndex, bool isFreeReward, bool isPremiumCurrency) {
    if (!IsInitialized()) {
        Log::Warning("[ArenaRewardScaler] Config not initialized. Returning base amount.");
        return baseAmount;
    }
    const float multiplier = state->config->GetMultiplier(arenaIndex, isPremiumCurrency);
    const float scaled = multiplier * float(baseAmount);
    if (std::abs(multiplier - 1) < 1e-6f) return RoundToInt(scaled);
    const int step = isFreeReward ? 5 : scaled <= 500 ? 25 : 50;
    return RoundToNearest(scaled, step);
}

int ArenaRewardScaler::GetScaledAmount(int baseAmount, bool isFreeReward, bool isPremiumCurrency) {
    return GetScaledAmount(baseAmount, ShownArena(), isFreeReward, isPremiumCurrency);
}

int ArenaRewardScaler::GetScaledAmountForArena(int baseAmount, int arenaIndex, bool isFreeReward,
                                               bool isPremiumCurrency) {
    if (!IsInitialized()) return baseAmount;
    const float scaled = GetMultiplierForArena(arenaIndex, isPremiumCurrency) * float(baseAmount);
    return RoundToNearest(scaled, isFreeReward ? 5 : 50);
}

float ArenaRewardScaler::GetMultiplierForArena(int arenaIndex, bool isPremiumCurrency) {
    return IsInitialized() ? state->config->GetMultiplier(arenaIndex, isPremiumCurrency) : 1;
}

float ArenaRewardScaler::GetCurrentMultiplier(bool isPremiumCurrency) {
    return GetMultiplierForArena(ShownArena(), isPremiumCurrency);
}

int ArenaRewardScaler::ShownArena() { return GetDebugArenaOverride().value_or(CurrentArena()); }

int ArenaRewardScaler::RoundToNearest(float value, int multiple) {
    return multiple < 1 ? RoundToInt(value) : RoundToInt(value / float(multiple)) * multiple;
}

}  // namespace MonetizationEvents
