#include "player/reports/analytics_controller.h"

#include "core/save/game_data_manager.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "sdk/analytics/analytics.h"

using Mistvale::Analytics;
using Mistvale::GravityEngine::Gravity;

namespace {

int GamesPlayed() {
    auto game = GameController::Instance();
    return game ? game->GetGameAmount() : 0;
}

Analytics::Properties Challenge(const char* what) {
    return {{"type", what}, {"count", GamesPlayed()}, {"rank_level", CurrentArena()}};
}

}  // namespace

void AnalyticsController::TrackLevelStartEvent() {
    ResetMvp();
    Analytics::LogGravityEvent("ChallengeInfo", Challenge("开始"));
    Gravity::UserAttributeSet({{"challenge_count", GamesPlayed()}});
    Analytics::UpdateGravitySuperProperties("challenge_count", GamesPlayed());
}

void AnalyticsController::TrackLevelFinishEvent(bool success, bool) {
    Analytics::Properties challenge = Challenge(success ? "胜利" : "失败");
    if (success) {
        challenge.emplace_back("card_mvp", currentMvpName);
        challenge.emplace_back("card_mvp_times", currentMvpTimes);
    }
    Analytics::LogGravityEvent("ChallengeInfo", challenge);
}

void AnalyticsController::SetCurrentMVP(const std::string& name, int mvptimes) {
    currentMvpName = name;
    currentMvpTimes = mvptimes;
}

void AnalyticsController::TellCost(const char* currency, int amount, const std::string& placement) {
    Analytics::LogGravityEvent("Resources", {{"type", currency}, {"info", placement}, {"count", amount}});
}

void AnalyticsController::TellLevel(const char* event, const std::string& type, int level) {
    Analytics::LogGravityEvent(event, {{"type", type}, {"level", level}});
}

void AnalyticsController::TrackNewArenaUnlock(int arena) { Gravity::UserAttributeSet({{"last_rank_level", arena}}); }

void AnalyticsController::TrackTreasureEvent(int level) {
    Analytics::LogGravityEvent("Treasure", {{"type", ToJson(currentChainName)}, {"Treasure_info", level}});
}

void AnalyticsController::CheckFariyState() {
    auto cards = CardController::Instance();
    auto card = cards ? cards->GetUnitCardData("Fairy") : nullptr;
    Gravity::UserAttributeSet({{"Fairy", card && !card->isUnlocked ? "未拥有" : "已拥有"}});
}

void AnalyticsController::KeepMost(const char* key, const char* attribute, int count) {
    auto save = Mistvale::GameDataManager::Instance();
    if (!save || count <= save->GetInt(key)) return;
    Gravity::UserAttributeSet({{attribute, count}});
    save->SetInt(key, count);
}
