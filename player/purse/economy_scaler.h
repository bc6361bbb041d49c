#pragma once
#include <memory>
#include <optional>

#include "engine/base/class_state.h"
#include "player/purse/economy_scaling_config_so.h"

// Free rewards are designed for the first arenas and grow with the player:
//
//     int coins = EconomyScaler::Scale(quest.coins, CurrencyType::Coin);
//
// As long as the new economy is switched off, they stay as they are.
class EconomyScaler {
public:
    using Config = std::shared_ptr<const EconomyScalingConfigSO>;

    static void Initialize(Config config) { state->config = std::move(config); }
    static bool IsInitialized() { return state->config != nullptr; }
    static Config GetConfig() { return state->config; }
    static bool IsNewEconomyEnabled();
    // The player's, or the one that a developer wants to see.
    static int GetEffectiveArenaIndex();

    static int Scale(int baseAmount, CurrencyType currency);
    static int Scale(int baseAmount, CurrencyType currency, int arenaIndex);
    // Whether the new economy is on or off.
    static int ScaleForced(int baseAmount, CurrencyType currency, int arenaIndex);
    static float GetMultiplier(CurrencyType currency) { return GetMultiplier(currency, GetEffectiveArenaIndex()); }
    static float GetMultiplier(CurrencyType currency, int arenaIndex);
    static float GetMultiplierForced(CurrencyType currency, int arenaIndex);

    static int GetRoundToNearest(CurrencyType currency);
    // To a whole number of steps, but at least one.
    static int RoundToNearest(float value, int multiple);

    static void SetDebugNewEconomyOverride(std::optional<bool> isOn) { state->isNewEconomy = isOn; }
    static std::optional<bool> GetDebugNewEconomyOverride() { return state->isNewEconomy; }
    static void SetDebugArenaOverride(std::optional<int> arenaIndex) { state->arena = arenaIndex; }
    static std::optional<int> GetDebugArenaOverride() { return state->arena; }

private:
    struct State {
        Config config;
        std::optional<int> arena;
        std::optional<bool> isNewEconomy;
    };
    static inline ClassState<State> state;
};
