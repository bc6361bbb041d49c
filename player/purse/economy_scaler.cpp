#include "player/purse/economy_scaler.h"

#include <algorithm>

#include "core/game_settings.h"
#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "player/arenas/arena_progression_controller.h"

bool EconomyScaler::IsNewEconomyEnabled() {
    return state->isNewEconomy.value_or(Ravelok::EconomySettings::GetConfig()->useNewEconomyForFreeRewards);
}

int EconomyScaler::GetEffectiveArenaIndex() {
    if (state->arena) return *state->arena;
    return CurrentArena();
}

int EconomyScaler::Scale(int baseAmount, CurrencyType currency) {
    return Scale(baseAmount, currency, GetEffectiveArenaIndex());
}

int EconomyScaler::Scale(int baseAmount, CurrencyType currency, int arenaIndex) {
    return IsNewEconomyEnabled() ? ScaleForced(baseAmount, currency, arenaIndex) : baseAmount;
}

int EconomyScaler::ScaleForced(int baseAmount, CurrencyType currency, int arenaIndex) {
    if (!IsInitialized()) {
        Log::Warning("[EconomyScaler] Config not initialized. Returning base amount.");
        return baseAmount;
    }
    const CurrencyScalingEntry* entry = state->config->GetEntry(currency);
    if (!entry) return baseAmount;
    float scaled = entry->GetMultiplier(arenaIndex, state->config->lastArenaIndex) * float(baseAmount);
    return RoundToNearest(scaled, entry->roundToNearest);
}

float EconomyScaler::GetMultiplier(CurrencyType currency, int arenaIndex) {
    return IsNewEconomyEnabled() ? GetMultiplierForced(currency, arenaIndex) : 1;
}

float EconomyScaler::GetMultiplierForced(CurrencyType currency, int arenaIndex) {
    return IsInitialized() ? state->config->GetMultiplier(currency, arenaIndex) : 1;
}

int EconomyScaler::GetRoundToNearest(CurrencyType currency) {
    const CurrencyScalingEntry* entry = IsInitialized() ? state->config->GetEntry(currency) : nullptr;
    return entry ? entry->roundToNearest : 5;
}

int EconomyScaler::RoundToNearest(float value, int multiple) {
    if (multiple <= 0) return RoundToInt(value);
    return std::max(RoundToInt(value / float(multiple)) * multiple, multiple);
}
