#pragma once
#include <string>
#include <vector>

#include "core/known_things.h"
#include "engine/math/vector.h"

class CastleManager;

// What shapes an opponent that feels like a person. Many values run with the win index, which
// is 0 for a player who keeps losing and 1 for one who beats strong opponents.
//
// Those behind "set aside" steer nothing: another rule has taken their place. Lists of settings that were made for them
// still name them, and stay valid.
namespace Ravelok::HumanLikeBots {

enum class ForceBotTier { None, ForceWinning, ForceLosing };
enum class ForcePayerType { None, ForcePayer, ForceF2P };
enum class ForceCastleCategory { None, Match, Wider, Taller, Smaller };
constexpr ForceBotTier LastNamed(ForceBotTier) { return ForceBotTier::ForceLosing; }
constexpr ForcePayerType LastNamed(ForcePayerType) { return ForcePayerType::ForceF2P; }
constexpr ForceCastleCategory LastNamed(ForceCastleCategory) { return ForceCastleCategory::Smaller; }
// How the opponent's castle relates to the player's.
enum class CastleBuildCategory { Match, Wider, Taller, Smaller };
constexpr CastleBuildCategory LastNamed(CastleBuildCategory) { return CastleBuildCategory::Smaller; }

// What both tiers have, in numbers of their own.
struct BotTierConfig {
    int unitLevelOffsetAtWinIndex0 = 0, unitLevelOffsetAtWinIndex1 = 0;
    int upgradeOffsetAtWinIndex0 = 0, upgradeOffsetAtWinIndex1 = 0;
    float maxUnitUnderpowerPercent = 0, maxUnitOverpowerPercent = 0;
    float maxBlockUnderpowerPercent = 0, maxBlockOverpowerPercent = 0;
    float maxUpgradeUnderpowerPercent = 0, maxUpgradeOverpowerPercent = 0;
    float payerExtraSpecialChance = 0;
    // Set aside:
    float bottomSpecialUpgradePriority = 0, leftSideUpgradePriority = 0.3f;

    int GetUnitLevelOffset(float winIndex) const;
    int GetUpgradeOffset(float winIndex) const;
    float GetUnitLevelMultiplier(float winIndex) const;
    float GetBlockCountMultiplier(float winIndex) const;
    float GetUpgradeCountMultiplier(float winIndex) const;

    static void Fields(auto& field) {
        using B = BotTierConfig;
        field("unitLevelOffsetAtWinIndex0", &B::unitLevelOffsetAtWinIndex0);
        field("unitLevelOffsetAtWinIndex1", &B::unitLevelOffsetAtWinIndex1);
        field("upgradeOffsetAtWinIndex0", &B::upgradeOffsetAtWinIndex0);
        field("upgradeOffsetAtWinIndex1", &B::upgradeOffsetAtWinIndex1);
        field("maxUnitUnderpowerPercent", &B::maxUnitUnderpowerPercent);
        field("maxUnitOverpowerPercent", &B::maxUnitOverpowerPercent);
        field("maxBlockUnderpowerPercent", &B::maxBlockUnderpowerPercent);
        field("maxBlockOverpowerPercent", &B::maxBlockOverpowerPercent);
        field("maxUpgradeUnderpowerPercent", &B::maxUpgradeUnderpowerPercent);
        field("maxUpgradeOverpowerPercent", &B::maxUpgradeOverpowerPercent);
        field("payerExtraSpecialChance", &B::payerExtraSpecialChance);
        field("bottomSpecialUpgradePriority", &B::bottomSpecialUpgradePriority);
        field("leftSideUpgradePriority", &B::leftSideUpgradePriority);
    }
};

struct WinningBotConfigSO : BotTierConfig {
    float payerChanceAtLowWinIndex = 0.2f, payerChanceAtHighWinIndex = 0.4f, payerChanceThreshold = 0.4f;
    float f2pExtraSpecialChance = 0.15f;
    bool prioritizeBottomRightPlacement = true;  // of its units: far from the player
    bool winIndexAffectsUnitSelection = true;    // against good players it is choosier
    // For building up the columns one by one, instead of storey by storey.
    float leftSideBlockPriorityAtZero = 0.7f, leftSideBlockPriorityAtOne = 0.9f;

    WinningBotConfigSO() : BotTierConfig{0, 5, 0, 10, 0.1f, 0.3f, 0.1f, 0.3f, 0.1f, 0.3f, 0.3f, 0.7f} {}
    float GetPayerChance(float winIndex) const;

    static void Fields(auto& field) {
        BotTierConfig::Fields(field);
        using W = WinningBotConfigSO;
        field("payerChanceAtLowWinIndex", &W::payerChanceAtLowWinIndex);
        field("payerChanceAtHighWinIndex", &W::payerChanceAtHighWinIndex);
        field("payerChanceThreshold", &W::payerChanceThreshold)("f2pExtraSpecialChance", &W::f2pExtraSpecialChance);
        field("prioritizeBottomRightPlacement", &W::prioritizeBottomRightPlacement);
        field("winIndexAffectsUnitSelection", &W::winIndexAffectsUnitSelection);
        field("leftSideBlockPriorityAtZero", &W::leftSideBlockPriorityAtZero);
        field("leftSideBlockPriorityAtOne", &W::leftSideBlockPriorityAtOne);
    }
};

struct LosingBotConfigSO : BotTierConfig {
    float payerChance = 0.05f;
    float randomUnitPickChance = 0.5f, randomPlacementChance = 0.5f;
    bool limitSpecialChunksToPlayer = true;
    float secondColumnUpgradePriority = 0.2f;  // set aside

    LosingBotConfigSO() : BotTierConfig{-5, 0, -7, 0, 0.3f, 0.1f, 0.3f, 0.1f, 0.3f, 0.1f, 0.1f, 0.5f} {}

    static void Fields(auto& field) {
        BotTierConfig::Fields(field);
        using L = LosingBotConfigSO;
        field("payerChance", &L::payerChance)("randomUnitPickChance", &L::randomUnitPickChance);
        field("randomPlacementChance", &L::randomPlacementChance);
        field("limitSpecialChunksToPlayer", &L::limitSpecialChunksToPlayer);
        field("secondColumnUpgradePriority", &L::secondColumnUpgradePriority);
    }
};

struct ArenaAimOffsetRange {
    int minArena = 0;
    int maxArena = 5;  // below 0: all that follow
    float losingBotMultiplier = 2;
    float winningBotMultiplier = 1;

    static void Fields(auto& field) {
        using A = ArenaAimOffsetRange;
        field("minArena", &A::minArena, Known::Arena)("maxArena", &A::maxArena, Known::Arena);
        field("losingBotMultiplier", &A::losingBotMultiplier);
        field("winningBotMultiplier", &A::winningBotMultiplier);
    }
};

struct AimConfigSO {
    float minCastleDistance = 20, maxCastleDistance = 50;
    float distanceImpactLosingBot = 0.8f, distanceImpactWinningBot = 0.2f;
    float losingBotBaseOffset = 2.5f, winningBotBaseOffset = 0.5f;
    float maxAllowedOffset = 5;
    std::vector<ArenaAimOffsetRange> arenaOffsetRanges{{0, 5, 2, 1.2f}, {6, 10, 1.5f, 1}, {11, -1, 1, 0.8f}};
    float losingBotPowerupChanceAtZero = 0.2f, losingBotPowerupChanceAtOne = 0.7f;
    float losingBotUnderLeveledBlockChance = 0.3f, winningBotUnderLeveledBlockChance = 0.6f;
    float destructorChanceAtZero = 0.3f, destructorChanceAtOne = 0.8f;
    float winningBotPowerupChance = 1;
    float winningBotGroundPowerupChance = 0.85f;
    float losingBotGroundPowerupChanceAtZero = 0.1f, losingBotGroundPowerupChanceAtOne = 0.4f;
    float groundPortalHitTolerance = 1.5f, groundPortalMaxYAdjustment = 3;
    float combinedPowerupChanceWinning = 0.5f, combinedPowerupChanceLosing = 0.02f;
    float combinedPowerupMaxWaitTime = 6;
    bool enableAimAdaptation = true;  // some learn from their misses
    // Set aside:
    float adaptationRateAtZero = 0.2f, adaptationRateAtOne = 0.8f;
    float losingBotRandomCastleChance = 0.9f, losingBotTargetExposedUnitChance = 0.8f;
    float destructorBottomChunkPriority = 0.7f, killerExposedUnitPriority = 0.8f;
    float powerupWaitTimeMin = 4, powerupWaitTimeMax = 10;
    std::vector<std::string> avoidPowerUpTypes{"SubdivisionGate"};

    float GetDestructorChance(float winIndex) const;
    float GetLosingBotPowerupChance(float winIndex) const;
    float GetArenaOffsetMultiplier(int arena, bool isWinningBot) const;
    // How far a shot may miss.
    float CalculateFinalOffset(bool isWinningBot, float winIndex, int arena, float castleDistance) const;

    static void Fields(auto& field) {
        using A = AimConfigSO;
        field("minCastleDistance", &A::minCastleDistance)("maxCastleDistance", &A::maxCastleDistance);
        field("distanceImpactLosingBot", &A::distanceImpactLosingBot);
        field("distanceImpactWinningBot", &A::distanceImpactWinningBot)("losingBotBaseOffset", &A::losingBotBaseOffset);
        field("winningBotBaseOffset", &A::winningBotBaseOffset)("maxAllowedOffset", &A::maxAllowedOffset);
        field("arenaOffsetRanges", &A::arenaOffsetRanges);
        field("losingBotPowerupChanceAtZero", &A::losingBotPowerupChanceAtZero);
        field("losingBotPowerupChanceAtOne", &A::losingBotPowerupChanceAtOne);
        field("losingBotUnderLeveledBlockChance", &A::losingBotUnderLeveledBlockChance);
        field("winningBotUnderLeveledBlockChance", &A::winningBotUnderLeveledBlockChance);
        field("destructorChanceAtZero", &A::destructorChanceAtZero)("destructorChanceAtOne", &A::destructorChanceAtOne);
        field("winningBotPowerupChance", &A::winningBotPowerupChance);
        field("winningBotGroundPowerupChance", &A::winningBotGroundPowerupChance);
        field("losingBotGroundPowerupChanceAtZero", &A::losingBotGroundPowerupChanceAtZero);
        field("losingBotGroundPowerupChanceAtOne", &A::losingBotGroundPowerupChanceAtOne);
        field("groundPortalHitTolerance", &A::groundPortalHitTolerance);
        field("groundPortalMaxYAdjustment", &A::groundPortalMaxYAdjustment);
        field("combinedPowerupChanceWinning", &A::combinedPowerupChanceWinning);
        field("combinedPowerupChanceLosing", &A::combinedPowerupChanceLosing);
        field("combinedPowerupMaxWaitTime", &A::combinedPowerupMaxWaitTime);
        field("enableAimAdaptation", &A::enableAimAdaptation)("adaptationRateAtZero", &A::adaptationRateAtZero);
        field("adaptationRateAtOne", &A::adaptationRateAtOne);
        field("losingBotRandomCastleChance", &A::losingBotRandomCastleChance);
        field("losingBotTargetExposedUnitChance", &A::losingBotTargetExposedUnitChance);
        field("destructorBottomChunkPriority", &A::destructorBottomChunkPriority);
        field("killerExposedUnitPriority", &A::killerExposedUnitPriority);
        field("powerupWaitTimeMin", &A::powerupWaitTimeMin)("powerupWaitTimeMax", &A::powerupWaitTimeMax);
        field("avoidPowerUpTypes", &A::avoidPowerUpTypes);
    }
};

struct MovementConfigSO {
    float winningBotPowerUpConsiderationChance = 0.95f, losingBotPowerUpConsiderationChance = 0.5f;
    float minFuelForPowerUpMovement = 0.15f;
    float powerUpMovementTimeMin = 1.5f, powerUpMovementTimeMax = 3.5f;
    // Set aside:
    float losingBotMoveChance = 0.4f, winningBotMoveChance = 0.5f;
    float losingBotMoveAwayChanceAtZero = 0.7f, losingBotMoveAwayChanceAtOne = 0.3f;
    float losingBotHillSeekChance = 0.2f, winningBotHillSeekChance = 0.5f;
    int hillStayRoundsMin = 2, hillStayRoundsMax = 5;
    float hillSeekRange = 20, terrainCheckDistance = 15, minHillHeightAdvantage = 1.5f;

    static void Fields(auto& field) {
        using M = MovementConfigSO;
        field("winningBotPowerUpConsiderationChance", &M::winningBotPowerUpConsiderationChance);
        field("losingBotPowerUpConsiderationChance", &M::losingBotPowerUpConsiderationChance);
        field("minFuelForPowerUpMovement", &M::minFuelForPowerUpMovement);
        field("powerUpMovementTimeMin", &M::powerUpMovementTimeMin);
        field("powerUpMovementTimeMax", &M::powerUpMovementTimeMax)("losingBotMoveChance", &M::losingBotMoveChance);
        field("winningBotMoveChance", &M::winningBotMoveChance);
        field("losingBotMoveAwayChanceAtZero", &M::losingBotMoveAwayChanceAtZero);
        field("losingBotMoveAwayChanceAtOne", &M::losingBotMoveAwayChanceAtOne);
        field("losingBotHillSeekChance", &M::losingBotHillSeekChance);
        field("winningBotHillSeekChance", &M::winningBotHillSeekChance)("hillStayRoundsMin", &M::hillStayRoundsMin);
        field("hillStayRoundsMax", &M::hillStayRoundsMax)("hillSeekRange", &M::hillSeekRange);
        field("terrainCheckDistance", &M::terrainCheckDistance);
        field("minHillHeightAdvantage", &M::minHillHeightAdvantage);
    }
};

// How many legendary units an opponent brings that "pays".
struct PremiumUnitConfigSO {
    float fourPremiumChance = 0.05f, threePremiumChance = 0.15f, twoPremiumChance = 0.2f, onePremiumChance = 0.3f;
    std::vector<std::string> excludedUnitIds{"Crow"};  // legendary ones that count as any other unit

    int RollPremiumUnitCount(float& rollValue, std::string& rollResult) const;

    static void Fields(auto& field) {
        using P = PremiumUnitConfigSO;
        field("fourPremiumChance", &P::fourPremiumChance)("threePremiumChance", &P::threePremiumChance);
        field("twoPremiumChance", &P::twoPremiumChance)("onePremiumChance", &P::onePremiumChance);
        field("excludedUnitIds", &P::excludedUnitIds);
    }
};

struct WinIndexConfigSO {
    float winVsWinningF2PMin = 0.2f, winVsWinningF2PMax = 0.4f;
    float winVsWinningPayerMin = 0.3f, winVsWinningPayerMax = 0.5f;
    float loseVsLosingF2PMultMin = 0.5f, loseVsLosingF2PMultMax = 0.7f;
    float loseVsLosingPayerMultMin = 0.6f, loseVsLosingPayerMultMax = 0.8f;
    float minWinIndex = 0, maxWinIndex = 1;
    float defaultWinIndex = 0;  // of new players
    float dominationChance = 0.05f;
    float dominationLevelReductionAtZero = 0.3f, dominationLevelReductionAtOne = 0.15f;

    float ApplyWinVsWinningBot(float winIndex, bool isPayer) const;
    float ApplyLoseVsLosingBot(float winIndex, bool isPayer) const;
    float GetDominationLevelReduction(float winIndex) const;
    bool RollDomination() const;

    static void Fields(auto& field) {
        using W = WinIndexConfigSO;
        field("winVsWinningF2PMin", &W::winVsWinningF2PMin)("winVsWinningF2PMax", &W::winVsWinningF2PMax);
        field("winVsWinningPayerMin", &W::winVsWinningPayerMin)("winVsWinningPayerMax", &W::winVsWinningPayerMax);
        field("loseVsLosingF2PMultMin", &W::loseVsLosingF2PMultMin);
        field("loseVsLosingF2PMultMax", &W::loseVsLosingF2PMultMax);
        field("loseVsLosingPayerMultMin", &W::loseVsLosingPayerMultMin);
        field("loseVsLosingPayerMultMax", &W::loseVsLosingPayerMultMax)("minWinIndex", &W::minWinIndex);
        field("maxWinIndex", &W::maxWinIndex)("defaultWinIndex", &W::defaultWinIndex);
        field("dominationChance", &W::dominationChance);
        field("dominationLevelReductionAtZero", &W::dominationLevelReductionAtZero);
        field("dominationLevelReductionAtOne", &W::dominationLevelReductionAtOne);
    }
};

// The player's castle and the opponent's are described by the blocks of the bottom row, which
// are called special, and all others.
struct CastleConfigSO {
    float matchCategoryBaseChance = 0.65f, widerCategoryBaseChance = 0.15f, tallerCategoryBaseChance = 0.2f;
    float horizontalRatioInfluence = 1.5f;
    float tallerToSmallerChance = 0.5f;
    float smallerBlockReductionPercent = 0.25f;
    ForceCastleCategory forceCastleCategory = ForceCastleCategory::None;
    int specialBlockUpgradeValue = 5, normalBlockUpgradeValue = 2;  // set aside

    int GetMaxBlocksForSpecialWidth(int width) const;
    int GetMaxUpgradeTier() const;
    CastleBuildCategory SelectCategory(int playerSpecialCount, int playerNormalCount) const;
    int CalculateUpgradeCompensation(int playerSpecialCount, int playerNormalCount, int playerTotalUpgrades,
                                     int botSpecialCount, int botNormalCount) const;
    bool IsCategoryValid(CastleBuildCategory category, int playerSpecialCount, int playerNormalCount,
                         int playerTotalUpgrades) const;

    static void Fields(auto& field) {
        using C = CastleConfigSO;
        field("matchCategoryBaseChance", &C::matchCategoryBaseChance);
        field("widerCategoryBaseChance", &C::widerCategoryBaseChance);
        field("tallerCategoryBaseChance", &C::tallerCategoryBaseChance);
        field("horizontalRatioInfluence", &C::horizontalRatioInfluence);
        field("tallerToSmallerChance", &C::tallerToSmallerChance);
        field("smallerBlockReductionPercent", &C::smallerBlockReductionPercent);
        field("forceCastleCategory", &C::forceCastleCategory);
        field("specialBlockUpgradeValue", &C::specialBlockUpgradeValue);
        field("normalBlockUpgradeValue", &C::normalBlockUpgradeValue);
    }
};

// How an opponent handles a unit whose shots are not like others.
struct SpecialUnitBehavior {
    std::string unitId;
    float minCastleDamagePercent = 0;  // kept back until the castle is damaged so far
    int minRoundsBeforeUse = 0;
    float targetDepthOffset = 0;
    bool preferHighTargets = false;
    float forcedTargetY = -1;
    bool prioritizeGoodShotOverPowerup = false;
    bool useStraightTrajectory = false;
    bool forceHighArc = false;
    bool useReversedGravity = false;
    float powerMultiplier = 1;
    bool softLanding = false;  // comes down slowly from high above
    bool shootOverTheCastle = false;
    bool requiresManualTrigger = false;
    float manualTriggerDelay = 0.5f;
    std::string notes;  // why

    static void Fields(auto& field) {
        using S = SpecialUnitBehavior;
        field("unitId", &S::unitId, Known::Unit)("minCastleDamagePercent", &S::minCastleDamagePercent);
        field("minRoundsBeforeUse", &S::minRoundsBeforeUse)("targetDepthOffset", &S::targetDepthOffset);
        field("preferHighTargets", &S::preferHighTargets)("forcedTargetY", &S::forcedTargetY);
        field("prioritizeGoodShotOverPowerup", &S::prioritizeGoodShotOverPowerup);
        field("useStraightTrajectory", &S::useStraightTrajectory)("forceHighArc", &S::forceHighArc);
        field("useReversedGravity", &S::useReversedGravity)("powerMultiplier", &S::powerMultiplier);
        field("softLanding", &S::softLanding)("shootOverTheCastle", &S::shootOverTheCastle);
        field("requiresManualTrigger", &S::requiresManualTrigger)("manualTriggerDelay", &S::manualTriggerDelay);
        field("notes", &S::notes);
    }
};

struct SpecialUnitConfigSO {
    std::vector<SpecialUnitBehavior> specialUnits;
    float defaultSpawnAtHitMinDamage = 0.15f, defaultDepthOffset = 1.5f;  // set aside

    // None for a unit like others. The case of letters doesn't matter.
    const SpecialUnitBehavior* GetBehavior(const std::string& unitId) const;
    bool ShouldSkipUnit(const std::string& unitId, float castleDamagePercent, int currentRound) const;
    Vec3 AdjustTargetForUnit(const std::string& unitId, Vec3 target, Vec3 castleCenter, CastleManager* castle) const;
    bool UsesHighArc(const std::string& unitId) const;
    bool RequiresManualTrigger(const std::string& unitId) const;
    float GetPowerMultiplier(const std::string& unitId) const;
    float GetManualTriggerDelay(const std::string& unitId) const;

    static void Fields(auto& field) {
        using S = SpecialUnitConfigSO;
        field("specialUnits", &S::specialUnits)("defaultSpawnAtHitMinDamage", &S::defaultSpawnAtHitMinDamage);
        field("defaultDepthOffset", &S::defaultDepthOffset);
    }
};

struct WheelSelectionConfigSO {
    int winningBotWheelsAheadAtZero = 0, winningBotWheelsAheadAtOne = 3;
    bool losingBotsUsePlayerWheelsOnly = true;
    float winningBotHighTierWheelChance = 0.75f, losingBotLowTierWheelChance = 0.7f;
    int winningBotLevelBonusAtZero = 0, winningBotLevelBonusAtOne = 2;
    int winningPayerBotExtraLevelBonus = 2;

    int GetWinningBotWheelsAhead(float winIndex) const;
    int GetWinningBotLevelBonus(float winIndex, bool isPayer) const;

    static void Fields(auto& field) {
        using W = WheelSelectionConfigSO;
        field("winningBotWheelsAheadAtZero", &W::winningBotWheelsAheadAtZero);
        field("winningBotWheelsAheadAtOne", &W::winningBotWheelsAheadAtOne);
        field("losingBotsUsePlayerWheelsOnly", &W::losingBotsUsePlayerWheelsOnly);
        field("winningBotHighTierWheelChance", &W::winningBotHighTierWheelChance);
        field("losingBotLowTierWheelChance", &W::losingBotLowTierWheelChance);
        field("winningBotLevelBonusAtZero", &W::winningBotLevelBonusAtZero);
        field("winningBotLevelBonusAtOne", &W::winningBotLevelBonusAtOne);
        field("winningPayerBotExtraLevelBonus", &W::winningPayerBotExtraLevelBonus);
    }
};

// How often the player should win, by arena.
struct TargetWinRateConfig {
    std::string configName = "Default";
    float arena1WinRate = 0.95f, arena2WinRate = 0.9f, arena3WinRate = 0.85f, arena4WinRate = 0.8f;
    float arena5WinRate = 0.75f, arena6WinRate = 0.72f, arena7WinRate = 0.7f, arena8WinRate = 0.68f;
    float arena9WinRate = 0.65f, arena10PlusWinRate = 0.6f;

    float GetTargetWinRate(int arenaIndex) const;

    static void Fields(auto& field) {
        using T = TargetWinRateConfig;
        field("configName", &T::configName)("arena1WinRate", &T::arena1WinRate)("arena2WinRate", &T::arena2WinRate);
        field("arena3WinRate", &T::arena3WinRate)("arena4WinRate", &T::arena4WinRate);
        field("arena5WinRate", &T::arena5WinRate)("arena6WinRate", &T::arena6WinRate);
        field("arena7WinRate", &T::arena7WinRate)("arena8WinRate", &T::arena8WinRate);
        field("arena9WinRate", &T::arena9WinRate)("arena10PlusWinRate", &T::arena10PlusWinRate);
    }
};

// All of it: Assets<HumanLikeBotConfigSO>::Load("config/human_like_bots").
struct HumanLikeBotConfigSO {
    WinningBotConfigSO winningBotConfig;
    LosingBotConfigSO losingBotConfig;
    AimConfigSO aimConfig;
    MovementConfigSO movementConfig;
    PremiumUnitConfigSO premiumUnitConfig;
    WinIndexConfigSO winIndexConfig;
    CastleConfigSO castleConfig;
    SpecialUnitConfigSO specialUnitConfig;
    WheelSelectionConfigSO wheelSelectionConfig;
    std::vector<TargetWinRateConfig> targetWinRateConfigs;

    // For trying things out.
    ForceBotTier forceBotTier = ForceBotTier::None;
    ForcePayerType forcePayerType = ForcePayerType::None;
    float forceWinIndex = -1;
    std::vector<std::string> overrideBotDeckUnitIds;
    bool enableDebugLogging = false, enableAdvancedDebugLogging = false;

    bool forceTutorialLosingBot = true;  // as long as the player learns
    bool enablePurchaseBoost = true;     // go easy on players who have just bought something
    int maxBoostCastleBlockNerf = 5;
    // Set aside:
    int maxBoostUnitLevelNerf = 3, tutorialUnitLevelReduction = 2;
    float minShootDelay = 1.5f, maxShootDelay = 4;
    float minShotPower = 0.6f, maxShotPower = 1;

    static void Fields(auto& field) {
        using C = HumanLikeBotConfigSO;
        field("winningBotConfig", &C::winningBotConfig)("losingBotConfig", &C::losingBotConfig);
        field("aimConfig", &C::aimConfig)("movementConfig", &C::movementConfig);
        field("premiumUnitConfig", &C::premiumUnitConfig)("winIndexConfig", &C::winIndexConfig);
        field("castleConfig", &C::castleConfig)("wheelSelectionConfig", &C::wheelSelectionConfig);
        field("specialUnitConfig", &C::specialUnitConfig)("targetWinRateConfigs", &C::targetWinRateConfigs);
        field("forceBotTier", &C::forceBotTier)("forcePayerType", &C::forcePayerType);
        field("forceWinIndex", &C::forceWinIndex)("overrideBotDeckUnitIds", &C::overrideBotDeckUnitIds);
        field("enableDebugLogging", &C::enableDebugLogging);
        field("enableAdvancedDebugLogging", &C::enableAdvancedDebugLogging);
        field("forceTutorialLosingBot", &C::forceTutorialLosingBot)("enablePurchaseBoost", &C::enablePurchaseBoost);
        field("maxBoostCastleBlockNerf", &C::maxBoostCastleBlockNerf);
        field("maxBoostUnitLevelNerf", &C::maxBoostUnitLevelNerf);
        field("tutorialUnitLevelReduction", &C::tutorialUnitLevelReduction)("minShootDelay", &C::minShootDelay);
        field("maxShootDelay", &C::maxShootDelay)("minShotPower", &C::minShotPower)("maxShotPower", &C::maxShotPower);
    }
};

}  // namespace Ravelok::HumanLikeBots
