#pragma once
#include <memory>
#include <optional>

#include "field/bots/human_like_bot_config_so.h"
#include "player/cards/deck_slots.h"

namespace Ravelok::HumanLikeBots {

enum class BotTier { Losing, Winning };  // what it is meant to do
constexpr BotTier LastNamed(BotTier) { return BotTier::Winning; }
enum class BotPayerType { F2P, Payer };
enum class WinningBotStyle { Destructor, Killer };  // goes for the castle or for the units
enum class UnitSelectionStrategy { HighestPriority, AlwaysDifferent, Random };

// One opponent that feels like a person, for one match: how strong it is beside the player, how
// it plays, and what it brings along.
struct HumanLikeBotProfile {
    // The levels of its blocks, row by row from the ground up; empty until the castle is built.
    using Grid = std::vector<std::vector<int>>;

    int arenaIndex = 0;
    float winIndex = 0;
    BotTier tier = BotTier::Losing;
    BotPayerType payerType = BotPayerType::F2P;
    bool isDomination = false;  // the player shall have it easy this time
    WinningBotStyle winningBotStyle = WinningBotStyle::Destructor;
    bool isCastleDestructionMode = false;
    UnitSelectionStrategy unitSelectionStrategy = UnitSelectionStrategy::HighestPriority;
    bool canBotMove = false;

    // How all this came about.
    bool isGuaranteedBotType = false, isForcedBotTier = false;
    std::optional<BotTier> previousOpponentType;
    bool previousGameWon = false;
    float targetWinRate = 0, baseTargetWinRate = 0, winRateRollValue = 0;
    bool isTargetedWin = false, isStreakOverride = false;
    int currentWinStreak = 0, currentLoseStreak = 0;
    float streakAdjustment = 0, payerRollValue = 0, dominationRollValue = 0, difficultyScore = 0;
    bool isPurchaseBoostActive = false;
    int purchaseBoostGamesRemaining = 0;

    // Strength beside the player's own.
    int unitLevelOffset = 0, upgradeOffset = 0;
    float unitLevelMultiplier = 0, blockCountMultiplier = 0, upgradeCountMultiplier = 0;
    bool isMatchingPlayerStats = false;

    Grid castleGrid;
    int specialChunkCount = 0, normalBlockCount = 0, actualTotalBlocks = 0;
    CastleBuildCategory castleBuildCategory = CastleBuildCategory::Match;
    bool preferTriangleCastleShape = false;
    float botAvgCastleUpgrade = 0;
    int botMaxCastleUpgrade = 0;
    int boostInterpolatedBlocks = 0, boostInterpolatedChunks = 0;
    float boostInterpolatedUpgradeAvg = 0;
    int boostInterpolatedForgeLevel = 0;
    bool isSnapshotSimilarToPlayer = false;

    int deckSize = 0;
    std::vector<std::string> unitIds, availableUnitIds;
    std::vector<int> unitLevels;
    float botAvgUnitLevel = 0;
    int premiumUnitCount = 0, payerLegendaryCount = 0;
    float legendaryRollValue = 0;
    std::string legendaryRollResult;
    float gemBuyRollValue = 0;
    bool gemBuyTriggered = false;
    int gemBuyDesiredCount = 0, gemBuyAddedCount = 0;
    std::vector<std::string> gemBuyAddedUnitIds;

    int botForgeLevel = 0, forgeLevelDiff = 0;
    std::string offensiveHelperId, defensiveHelperId;  // empty: none
    int offensiveHelperLevel = 0, defensiveHelperLevel = 0;
    std::string botWheelId;
    int botWheelLevel = 0;  // from 0

    bool isTutorialMatch = false;
    int tutorialMatchIndex = 0;
    bool isUsingFetchedProfile = false;
    std::string fetchedProfileUserId;

    bool IsWinning() const { return tier == BotTier::Winning; }
    bool IsPayer() const { return payerType == BotPayerType::Payer; }

    static std::shared_ptr<HumanLikeBotProfile> Generate(float storedWinIndex, int arenaIndex,
                                                         const HumanLikeBotConfigSO& config);
    // Whoever has lost to a weak opponent meets another weak one.
    static bool ShouldGuaranteeBotType(std::optional<BotTier> previousOpponentType, bool previousGameWon);
    // How many units it brings.
    static int GetDeckSizeForArena(const HumanLikeBotProfile& profile) {
        return DeckSlots::Load()->CountOpen(profile.arenaIndex, profile.actualTotalBlocks);
    }
    // What it is like, `ArenaLogsManager` writes down.
    void LogProfile() const {}
    void LogProfileToDebugWindow() const {}

private:
    void BeTutorialOpponent();
    void ChooseTier(const HumanLikeBotConfigSO& config);
    void RollAgainstWinRate();
    void ChoosePayer(const HumanLikeBotConfigSO& config);
    void ChooseStyle(const HumanLikeBotConfigSO& config);
    void ChooseStrength(const HumanLikeBotConfigSO& config);
    void PreCalculateCastleStats(const HumanLikeBotConfigSO& config);
    void CalculateBotForgeLevel();
    void CalculateHelperLevels();
    void CalculateBotWheel(const HumanLikeBotConfigSO& config);
    float CalculateDifficultyScore() const;
};

}  // namespace Ravelok::HumanLikeBots
