#pragma once
#include <memory>
#include <string>

#include "engine/base/class_state.h"

// The switches of the game, by topic. A record carries the defaults with which the program
// starts; `Configured` names what this build sets otherwise, and RemoteConfigController installs
// it at boot. Read them through GetConfig(): `Ravelok::BotConfig::GetConfig()->humanLikeBots`.
// Developers set them otherwise by the names in wanted_settings.cpp.
namespace Ravelok {

template <class T>
class GameSettings {
public:
    // A record stays as it is, also when a later Init installs another one.
    static std::shared_ptr<const T> GetConfig() { return *config ? *config : std::make_shared<const T>(); }
    static void Init() { Install(T::Configured()); }
    static void Install(const T& record) { *config = std::make_shared<const T>(record); }

private:
    static inline ClassState<std::shared_ptr<const T>> config;
};

struct BattleSettings : GameSettings<BattleSettings> {
    bool useRoundsAndShotsLimitCombat = false;
    bool useFasterMatch = false;
    bool roundsLimit = false;
    static BattleSettings Configured() { return {.roundsLimit = true}; }
};

struct DebugSettings : GameSettings<DebugSettings> {
    bool enableTestNotifications = false;
    static DebugSettings Configured() { return {}; }
};

struct IAPStore : GameSettings<IAPStore> {
    bool forceStoreUnlockedAtStart = false;
    bool validateRefunds = false;
    bool canBuyUnits = false;
    static IAPStore Configured() { return {}; }
};

struct BotConfig : GameSettings<BotConfig> {
    bool advancedBots = false;
    bool humanLikeBots = true;
    bool winningBotsNeverUseRandomStrategy = true;
    int targetWinRateIndex = 0;
    static BotConfig Configured() { return {}; }
};

struct ArenaConfig : GameSettings<ArenaConfig> {
    bool specialLevels = false;
    bool extraPowerUps = false;
    static ArenaConfig Configured() { return {}; }
};

// Never installed: everybody gets the defaults.
struct LoginStreakConfig : GameSettings<LoginStreakConfig> {
    bool dailyLogin = true;
    static LoginStreakConfig Configured() { return {}; }
};

struct CastleBuilding : GameSettings<CastleBuilding> {
    bool isTimedBuilding = true;
    static CastleBuilding Configured() { return {}; }
};

struct ForgeFeatures : GameSettings<ForgeFeatures> {
    bool isPassTemporary = true;
    int passDayDuration = 14;
    float passRewardMultiplier = 2.5f;
    int pastCollectableRewards = 20;
    static ForgeFeatures Configured() { return {}; }
};

struct NoRVsFeatures : GameSettings<NoRVsFeatures> {
    bool isNoRvsTemporary = true;
    int passDayDuration = 7;
    static NoRVsFeatures Configured() { return {}; }
};

struct NakamaServer : GameSettings<NakamaServer> {
    bool allowOfflineMode = false;
    bool disableNakama = false;
    int putObjectsFrameDelay = 239;
    static NakamaServer Configured() { return {.disableNakama = true}; }
};

struct UnitProgression : GameSettings<UnitProgression> {
    bool timedUpgrading = true;
    static UnitProgression Configured() { return {}; }
};

struct DeckConfig : GameSettings<DeckConfig> {
    int deckSize = 4;
    static DeckConfig Configured() { return {}; }
};

struct FasterLowerArenaProgression : GameSettings<FasterLowerArenaProgression> {
    bool isFasterLowerArenaProgression = true;
    static FasterLowerArenaProgression Configured() { return {.isFasterLowerArenaProgression = false}; }
};

struct PiggyBankRemoteConfig : GameSettings<PiggyBankRemoteConfig> {
    int unlockAtArenaIndex = 3;
    bool instantFillThePiggyBank = false;
    static PiggyBankRemoteConfig Configured() { return {.unlockAtArenaIndex = 999}; }
};

struct MonetizationEventsConfig : GameSettings<MonetizationEventsConfig> {
    int unlockAtArenaIndex = 4;
    static MonetizationEventsConfig Configured() { return {.unlockAtArenaIndex = 2}; }
};

struct EconomySettings : GameSettings<EconomySettings> {
    bool useNewEconomyForFreeRewards = true;
    bool useNewEconomyForIAPs = true;
    bool useNewInstantUpgradeGemPricing = true;
    static EconomySettings Configured() {
        return {.useNewEconomyForFreeRewards = false,
                .useNewEconomyForIAPs = false,
                .useNewInstantUpgradeGemPricing = false};
    }
};

struct GeneralSettings : GameSettings<GeneralSettings> {
    bool enableSupport = true;
    std::string supportLink;  // where players may write; as long as there is none, no text sends them anywhere
    static GeneralSettings Configured() { return {.enableSupport = false}; }
};

struct MatchMakingSettings : GameSettings<MatchMakingSettings> {
    bool enableGlobalLeaderboardMatchMaking = false;
    bool botUsePlayersProfile = false;
    int availableAtArenaIndex = 1;
    int leaderboardFetchCount = 50;
    int trophySearchGap = 10;
    int minResultsBeforeFallback = 10;
    int maxTrophyDifference = 120;
    float easyMatchLowerBound = 0.15f;
    float hardMatchUpperBound = 0.1f;
    float difficultyMatchWeight = 0.7f;
    static MatchMakingSettings Configured() { return {}; }
};

}  // namespace Ravelok
