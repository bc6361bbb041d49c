#include "field/bots/human_like_bot_controller.h"

#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/math/numbers.h"
#include "field/bots/arena_logs_manager.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_config.h"
#include "field/bots/human_like_purchase_boost_tracker.h"
#include "field/bots/player_profile_fetcher.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"

namespace Ravelok::HumanLikeBots {

void HumanLikeBotController::OnInitialized() {
    if (!botConfig) botConfig = Assets<HumanLikeBotConfigSO>::Load("config/human_like_bots");
    HumanLikeBotStats ofNewPlayer{.winIndex = botConfig->winIndexConfig.defaultWinIndex};
    stats = SaveController::Instance()->Load<HumanLikeBotStats>(STATS_KEY, false, ofNewPlayer);
    if (!ActiveWinRateConfig())
        TesLog::LogWarning("[HumanLikeBot] No TargetWinRateConfigs assigned! Using default values.", *this);
    else if (HumanLikeConfig::Instance().enableDebugLogging)
        TesLog::Log(Format("[HumanLikeBot] Selected WinRateConfig: {0} (index {1})", ActiveWinRateConfig()->configName,
                           ActiveWinRateConfig() - botConfig->targetWinRateConfigs.data()),
                    *this);
    BotController::onPersonWanted.Add(this, [this](int arena) {
        CheckUpgradeStatus();
        GenerateProfile(arena);
    });
    GameController::onBattleBooked.Add(this, [this](bool hasWon) {
        if (BotConfig::GetConfig()->humanLikeBots) UpdateWinIndex(hasWon);
    });
}

const HumanLikeBotConfigSO& HumanLikeBotController::Config() {
    static const HumanLikeBotConfigSO usual;
    auto controller = Instance();
    return controller && controller->botConfig ? *controller->botConfig : usual;
}

void HumanLikeBotController::SaveStats() const { SaveController::Instance()->Save(STATS_KEY, false, stats); }

const TargetWinRateConfig* HumanLikeBotController::ActiveWinRateConfig() const {
    if (!botConfig || botConfig->targetWinRateConfigs.empty()) return nullptr;
    auto& configs = botConfig->targetWinRateConfigs;
    return &configs[size_t(std::clamp(BotConfig::GetConfig()->targetWinRateIndex, 0, int(configs.size()) - 1))];
}

float HumanLikeBotController::GetTargetWinRate(int arenaIndex) const {
    static const TargetWinRateConfig usual{"Usual", 0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.7f, 0.7f, 0.7f, 0.7f};
    auto config = ActiveWinRateConfig();
    return (config ? *config : usual).GetTargetWinRate(arenaIndex);
}

void HumanLikeBotController::CheckUpgradeStatus() {
    int total = 0;
    if (auto cards = CardController::Instance())
        for (auto& card : cards->GetUnlockedCards()) total += card->level;
    stats.noUpgradeStreak = stats.lastTotalUpgrades < total ? 0 : stats.noUpgradeStreak + 1;
    stats.lastTotalUpgrades = total;
    SaveStats();
}

std::shared_ptr<HumanLikeBotProfile> HumanLikeBotController::GenerateProfile(int arenaIndex) {
    if (!botConfig) {
        TesLog::LogError("[HumanLikeBot] BotConfig not assigned! Cannot generate profile.", *this);
        return nullptr;
    }
    currentProfile = HumanLikeBotProfile::Generate(stats.winIndex, arenaIndex, *botConfig);
    TryApplyPendingFetchedProfile();
    return currentProfile;
}

void HumanLikeBotController::TryApplyPendingFetchedProfile() {
    auto settings = MatchMakingSettings::GetConfig();
    auto fetcher = PlayerProfileFetcher::Instance();
    if (settings->botUsePlayersProfile && settings->enableGlobalLeaderboardMatchMaking && fetcher &&
        fetcher->HasValidProfile())
        ApplyFetchedProfile(*fetcher->LastFetchedProfile());
}

void HumanLikeBotController::ApplyFetchedProfile(const FetchedPlayerProfile& fetched) {
    if (!currentProfile || !fetched.IsValid)
        return TesLog::LogWarning("[HumanLikeBot] Cannot apply fetched profile - invalid data", *this);
    HumanLikeBotProfile& profile = *currentProfile;
    profile.isUsingFetchedProfile = true;
    profile.fetchedProfileUserId = fetched.UserId;
    if (!fetched.EquippedUnits.empty()) {
        profile.unitIds.clear();
        profile.unitLevels.clear();
        for (const FetchedCardData& card : fetched.EquippedUnits) {
            profile.unitIds.push_back(card.CardId);
            profile.unitLevels.push_back(card.Level);
        }
        profile.deckSize = int(profile.unitIds.size());
        std::string ids;
        for (const std::string& id : profile.unitIds) ids += (ids.empty() ? "" : ", ") + id;
        TesLog::Log("[HumanLikeBot] Applied fetched units: " + ids, *this);
    }
    if (!fetched.CastleGrid.empty()) {
        profile.castleGrid = PlayerProfileFetcher::MirrorCastleGrid(fetched.CastleGrid);
        profile.actualTotalBlocks = HumanLikeCastleBuilder::CountBlocksInGrid(profile.castleGrid);
        profile.specialChunkCount =
            int(std::ranges::count_if(profile.castleGrid[0], [](int level) { return level > 0; }));
        profile.normalBlockCount = profile.actualTotalBlocks - profile.specialChunkCount;
        TesLog::Log(Format("[HumanLikeBot] Applied fetched castle: {0} blocks ({1} special)", profile.actualTotalBlocks,
                           profile.specialChunkCount),
                    *this);
    }
    auto take = [](const std::string& id, int level, std::string& ownId, int& ownLevel) {
        if (!id.empty()) ownId = id, ownLevel = level;
    };
    take(fetched.OffensiveHelperId, fetched.OffensiveHelperLevel, profile.offensiveHelperId,
         profile.offensiveHelperLevel);
    take(fetched.DefensiveHelperId, fetched.DefensiveHelperLevel, profile.defensiveHelperId,
         profile.defensiveHelperLevel);
    take(fetched.WheelId, fetched.WheelLevel, profile.botWheelId, profile.botWheelLevel);
    TesLog::Log("[HumanLikeBot] Applied fetched profile from user " + fetched.UserId, *this);
    HumanLikeBotDebugLogger::LogFetchedProfile(fetched.UserId, profile.deckSize, profile.actualTotalBlocks,
                                               profile.botWheelId, profile.offensiveHelperId,
                                               profile.defensiveHelperId);
}

void HumanLikeBotController::UpdateWinIndex(bool hasWon) {
    if (!botConfig) return TesLog::LogError("[HumanLikeBot] BotConfig or WinIndexConfig not assigned!", *this);
    const WinIndexConfigSO& steps = botConfig->winIndexConfig;
    bool isPayer = currentProfile && currentProfile->IsPayer();
    BotTier tier = currentProfile ? currentProfile->tier : BotTier::Losing;
    auto boost = HumanLikePurchaseBoostTracker::Instance();
    bool isBoosted = boost && boost->BoostGamesRemaining() > 0;

    stats.previousOpponentType = tier;
    stats.previousGameWon = hasWon;
    if (!hasWon) {
        stats.winStreak = 0;
        ++stats.loseStreak;
        if (tier == BotTier::Losing) stats.winIndex = steps.ApplyLoseVsLosingBot(stats.winIndex, isPayer);
    } else if (!isBoosted) {
        // What was won with a purchase says nothing about the player.
        stats.loseStreak = 0;
        ++stats.winStreak;
        if (tier == BotTier::Winning) stats.winIndex = steps.ApplyWinVsWinningBot(stats.winIndex, isPayer);
    }
    stats.winIndex = std::clamp(stats.winIndex, steps.minWinIndex, steps.maxWinIndex);
    SaveStats();
    ArenaLogsManager::RecordBattle(currentProfile.get(), hasWon);
    if (botConfig->enableDebugLogging)
        TesLog::Log(Format("[HumanLikeBot] WinIndex updated: {0:F3}, Won: {1}, Opponent: {2} ({3}), "
                           "WinStreak: {4}, LoseStreak: {5}",
                           stats.winIndex, hasWon, tier == BotTier::Winning ? "Winning" : "Losing",
                           isPayer ? "Payer" : "F2P", stats.winStreak, stats.loseStreak),
                    *this);
}

float HumanLikeBotController::GetEarlyGameExplosionFactor() const {
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    if (GameController::Instance()->GetGameAmount() < config.explosionFactorNerfBattles)
        return config.firstBattleExplosionFactor;
    return CurrentArena() > 1 ? 1 : config.arena1And2ExplosionFactor;
}

float HumanLikeBotController::GetExplosionRadiusMultiplier() const {
    if (!currentProfile) return 1;
    return (currentProfile->IsWinning() ? 1 : 0.9f) + 0.1f * Clamp01(currentProfile->winIndex);
}

}  // namespace Ravelok::HumanLikeBots
