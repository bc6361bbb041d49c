#pragma once
#include <memory>
#include <optional>

#include "core/known_things.h"
#include "engine/base/class_state.h"

namespace MonetizationEvents {

// How much more an event gives in later arenas: nothing in the first ones, then a straight line
// up to the last one.
struct ArenaRewardScalingConfigSO {
    int noScalingArenaCount = 3, lastArenaIndex = 24;
    float lastArenaNormalMultiplier = 5, lastArenaPremiumMultiplier = 2;

    float GetMultiplier(int arenaIndex, bool isPremiumCurrency) const;

    static void Fields(auto& field) {
        using C = ArenaRewardScalingConfigSO;
        field("noScalingArenaCount", &C::noScalingArenaCount)("lastArenaIndex", &C::lastArenaIndex, Known::Arena);
        field("lastArenaNormalMultiplier", &C::lastArenaNormalMultiplier);
        field("lastArenaPremiumMultiplier", &C::lastArenaPremiumMultiplier);
    }
};

// Lets the rewards of events grow with the player, to tidy numbers. It serves as long as the new
// economy with its EconomyScaler is switched off.
class ArenaRewardScaler {
public:
    using Config = std::shared_ptr<const ArenaRewardScalingConfigSO>;

    static void Initialize(Config config) { state->config = std::move(config); }
    static bool IsInitialized() { return state->config != nullptr; }
    // Gems and wild cards are premium.
    static int GetScaledAmount(int baseAmount, int arenaIndex, bool isFreeReward, bool isPremiumCurrency);
    static int GetScaledAmount(int baseAmount, bool isFreeReward, bool isPremiumCurrency);  // here and now
    // The same in coarser steps, also in the first arenas.
    static int GetScaledAmountForArena(int baseAmount, int arenaIndex, bool isFreeReward, bool isPremiumCurrency);
    // 1 as long as there is nothing to go by.
    static float GetMultiplierForArena(int arenaIndex, bool isPremiumCurrency);
    static float GetCurrentMultiplier(bool isPremiumCurrency);
    // To the nearest multiple, and of two to the even one.
    static int RoundToNearest(float value, int multiple);

    // The arena that a developer wants to see instead of the player's.
    static void SetDebugArenaOverride(std::optional<int> arenaIndex) { state->arena = arenaIndex; }
    static std::optional<int> GetDebugArenaOverride() { return state->arena; }

private:
    struct State {
        Config config;
        std::optional<int> arena;
    };
    static int ShownArena();

    static inline ClassState<State> state;
};

}  // namespace MonetizationEvents
