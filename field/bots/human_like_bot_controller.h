#pragma once
#include "core/mono_singleton.h"
#include "field/bots/human_like_bot_profile.h"

namespace Ravelok::HumanLikeBots {

struct FetchedPlayerProfile;

// What opponents remember of the player from match to match.
struct HumanLikeBotStats {
    float winIndex = 0;
    int winStreak = 0, loseStreak = 0;
    std::optional<BotTier> previousOpponentType;
    bool previousGameWon = false;
    int noUpgradeStreak = 0;
    int lastTotalUpgrades = 0;

    static void Fields(auto& field) {
        using S = HumanLikeBotStats;
        field("winIndex", &S::winIndex)("winStreak", &S::winStreak)("loseStreak", &S::loseStreak);
        field("previousOpponentType", &S::previousOpponentType)("previousGameWon", &S::previousGameWon);
        field("noUpgradeStreak", &S::noUpgradeStreak)("lastTotalUpgrades", &S::lastTotalUpgrades);
    }
};

// Rolls the person that the next opponent is, from how the player has been doing.
class HumanLikeBotController : public MonoSingleton<HumanLikeBotController> {
public:
    static constexpr const char* STATS_KEY = "HumanLikeBotStats_v2";

    HumanLikeBotStats stats;
    std::shared_ptr<HumanLikeBotProfile> currentProfile;  // of this match, or none
    std::shared_ptr<HumanLikeBotConfigSO> botConfig;      // config/human_like_bots, unless set before

    // Of the running game; the usual one while there is no controller.
    static const HumanLikeBotConfigSO& Config();

    void CheckUpgradeStatus();
    std::shared_ptr<HumanLikeBotProfile> GenerateProfile(int arenaIndex);
    // After every battle.
    void UpdateWinIndex(bool hasWon);

    float GetTargetWinRate(int arenaIndex) const;
    float GetWinIndex() const { return stats.winIndex; }
    int GetWinStreak() const { return stats.winStreak; }
    int GetLoseStreak() const { return stats.loseStreak; }
    std::optional<BotTier> GetPreviousOpponentType() const { return stats.previousOpponentType; }
    bool GetPreviousGameWon() const { return stats.previousGameWon; }
    int GetUpgradePunishment() const { return 0; }  // nobody has to upgrade
    bool IsUsingFetchedProfile() const { return currentProfile && currentProfile->isUsingFetchedProfile; }

    // Of the damage and the radius of the enemy's explosions, for new players.
    float GetEarlyGameExplosionFactor() const;
    float GetExplosionRadiusMultiplier() const;
    void LogCurrentProfile() const {
        if (currentProfile) currentProfile->LogProfile();
    }

    void ApplyFetchedProfile(const FetchedPlayerProfile& fetched);

protected:
    void OnInitialized() override;

private:
    const TargetWinRateConfig* ActiveWinRateConfig() const;
    void TryApplyPendingFetchedProfile();
    void SaveStats() const;
};

}  // namespace Ravelok::HumanLikeBots
