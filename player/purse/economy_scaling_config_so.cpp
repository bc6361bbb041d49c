#include "player/purse/economy_scaling_config_so.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"

float CurrencyScalingEntry::GetMultiplier(int arenaIndex, int lastArenaIndex) const {
    if (arenaIndex < noScalingArenaCount) return 1;
    if (arenaIndex >= lastArenaIndex) return lastArenaMultiplier;
    float t = float(arenaIndex - noScalingArenaCount) / float(lastArenaIndex - noScalingArenaCount);
    return 1 + (lastArenaMultiplier - 1) * Clamp01(EvaluateCurve(t));
}

float CurrencyScalingEntry::EvaluateCurve(float t) const {
    switch (curveType) {
        case ScalingCurveType::Exponential:
            return std::pow(t, 2.5f);
        case ScalingCurveType::EaseIn:
            return t * t;
        case ScalingCurveType::EaseOut:
            return 1 - (1 - t) * (1 - t);
        case ScalingCurveType::Custom:
            return customCurve.Keys().empty() ? t : customCurve.At(t);
        default:
            return t;
    }
}

const CurrencyScalingEntry* EconomyScalingConfigSO::GetEntry(CurrencyType type) const {
    auto found = std::find_if(currencyScaling.begin(), currencyScaling.end(),
                              [&](const CurrencyScalingEntry& entry) { return entry.currencyType == type; });
    return found == currencyScaling.end() ? nullptr : &*found;
}

float EconomyScalingConfigSO::GetMultiplier(CurrencyType type, int arenaIndex) const {
    const CurrencyScalingEntry* entry = GetEntry(type);
    return entry ? entry->GetMultiplier(arenaIndex, lastArenaIndex) : 1;
}
