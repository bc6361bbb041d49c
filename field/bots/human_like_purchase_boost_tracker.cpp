#include "field/bots/human_like_purchase_boost_tracker.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/math/numbers.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_bot_debug_logger.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/bots/human_like_config.h"
#include "field/bots/human_like_unit_deck_builder.h"
#include "player/career/game_controller.h"
#include "player/utilities/utilities_controller.h"

namespace Ravelok::HumanLikeBots {

namespace {

constexpr const char* dataKey = "PurchaseBoostData";
constexpr int mostGames = 20;

int ForgeLevel() {
    auto utilities = UtilitiesController::Instance();
    return utilities ? utilities->reachedForgeLevel : 0;
}

}  // namespace

void HumanLikePurchaseBoostTracker::OnInitialized() {
    GameController::onBattleBooked.Add(this, [this](bool hasWon) {
        if (hasWon && BotConfig::GetConfig()->humanLikeBots) ConsumeBoostGame();
    });
    data = SaveController::Instance()->Load<PurchaseBoostData>(dataKey, false);
    if (data.boostGamesRemaining >= 0 && (data.boostGamesRemaining == 0 || data.boostTotalGames > 0)) return;
    TesLog::LogWarning(Format("[HumanLikeBot] Resetting corrupted boost data: remaining={0}, total={1}",
                              data.boostGamesRemaining, data.boostTotalGames),
                       *this);
    data = {};
    Save();
}

void HumanLikePurchaseBoostTracker::Save() const { SaveController::Instance()->Save(dataKey, false, data); }

void HumanLikePurchaseBoostTracker::OnPurchaseComplete(float usdPrice) { ActivateBoost(usdPrice); }

void HumanLikePurchaseBoostTracker::OnGemPurchase(float gemAmount, float estimatedUsdValue) {
    constexpr float worthIt = 50;
    if (gemAmount >= worthIt) ActivateBoost(estimatedUsdValue);
}

void HumanLikePurchaseBoostTracker::ActivateBoost(float usdPrice) {
    const bool isOn = BotConfig::GetConfig()->humanLikeBots && HumanLikeBotController::Config().enablePurchaseBoost;
    if (!isOn || usdPrice <= 0) return;
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    int games = usdPrice >= config.highPriceThreshold  ? config.highPriceBoostGames
                : usdPrice >= config.midPriceThreshold ? config.midPriceBoostGames
                                                       : config.lowPriceBoostGames;
    bool isRunning = data.boostGamesRemaining > 0;
    if (!isRunning) TakeSnapshot();
    data.boostGamesRemaining = std::min(games + data.boostGamesRemaining, mostGames);
    data.boostTotalGames = data.boostGamesRemaining;
    Save();
    HumanLikeBotDebugLogger::LogDecision(0, "goes easy on a customer", Format("{0:F2} dollars", usdPrice), "",
                                         Format("{0} battles", data.boostGamesRemaining));
}

void HumanLikePurchaseBoostTracker::TakeSnapshot() {
    data.lastUnitLevelAvg = float(HumanLikeUnitLevelAssigner::GetPlayerTop4AverageLevel());
    data.lastCastleChunkCount = HumanLikeCastleBuilder::GetPlayerSpecialWidth();
    data.lastCastleTotalBlocks = HumanLikeCastleBuilder::GetPlayerTotalBlocks();
    data.lastCastleUpgradeAvg = GetCurrentCastleUpgradeAvg();
    data.lastForgeLevel = ForgeLevel();
}

float HumanLikePurchaseBoostTracker::GetCurrentCastleUpgradeAvg() {
    auto levels = HumanLikeCastleBuilder::GetPlayerUpgradeLevels();
    return float(std::accumulate(levels.begin(), levels.end(), 0)) / float(levels.size());
}

void HumanLikePurchaseBoostTracker::ConsumeBoostGame() {
    if (data.boostGamesRemaining <= 0) return;
    --data.boostGamesRemaining;
    Save();
}

float HumanLikePurchaseBoostTracker::GetBoostInterpolationProgress(float winIndex, bool isWinnerBot) const {
    if (data.boostTotalGames <= 0 || data.boostGamesRemaining <= 0) return 1;
    float played = float(data.boostTotalGames - data.boostGamesRemaining);
    float jitter = (std::fmod(played * 0.3f + winIndex, 1.f) - 0.5f) * 0.3f;
    if (isWinnerBot) {
        // Strong opponents catch up sooner.
        auto controller = HumanLikeBotController::Instance();
        int arena = controller && controller->currentProfile ? controller->currentProfile->arenaIndex : 0;
        jitter += (0.1f * winIndex + 0.5f * std::abs(jitter) - jitter) *
                  HumanLikeCastleBuilder::GetPurchaseBoostArenaScale(arena);
    }
    return Clamp01(played / float(data.boostTotalGames) + jitter);
}

HumanLikePurchaseBoostTracker::Baseline HumanLikePurchaseBoostTracker::GetBoostInterpolatedBaseline(
    float winIndex, bool isWinnerBot) const {
    float progress = GetBoostInterpolationProgress(winIndex, isWinnerBot);
    auto between = [=](int before, int now) { return RoundToInt(Lerp(float(before), float(now), progress)); };
    return {between(data.lastCastleTotalBlocks, HumanLikeCastleBuilder::GetPlayerTotalBlocks()),
            between(data.lastCastleChunkCount, HumanLikeCastleBuilder::GetPlayerSpecialWidth()),
            Lerp(data.lastCastleUpgradeAvg, GetCurrentCastleUpgradeAvg(), progress),
            between(data.lastForgeLevel, ForgeLevel())};
}

float HumanLikePurchaseBoostTracker::GetCurrentNerfFactor() const {
    if (data.boostGamesRemaining <= 0) return 0;
    const HumanLikeConfig& config = HumanLikeConfig::Instance();
    float growth = GetCurrentCastleUpgradeAvg() - data.lastCastleUpgradeAvg +
                   float(HumanLikeUnitLevelAssigner::GetPlayerTop4AverageLevel()) - data.lastUnitLevelAvg +
                   float(HumanLikeCastleBuilder::GetPlayerSpecialWidth() - data.lastCastleChunkCount);
    return Clamp01(growth * config.purchaseBoostNerfMultiplier) * float(data.boostGamesRemaining) /
           float(config.highPriceBoostGames);
}

}  // namespace Ravelok::HumanLikeBots
