#include "home/match/match_making_controller.h"

#include <algorithm>
#include <limits>

#include "core/game_settings.h"
#include "engine/base/format.h"
#include "field/bots/human_like_bot_controller.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"

using Ravelok::MatchMakingSettings;

namespace {

constexpr int mostForStreak = 20;

int PlayerTrophies() { return ArenaProgressionController::Instance()->GetCurrentTrophies(); }

}  // namespace

void MatchMakingController::ClearMatchmaking() {
    selectedOpponent.reset();
    useLeaderboardMatchmaking = isMatchmakingInProgress = false;
}

bool MatchMakingController::ShouldUseLeaderboardMatchmaking() const {
    auto settings = MatchMakingSettings::GetConfig();
    return settings->enableGlobalLeaderboardMatchMaking && CurrentArena() >= settings->availableAtArenaIndex;
}

void MatchMakingController::StartMatchmaking(Found, Handler onFallback) {
    auto fallBack = [&](const char* why) {
        TesLog::Log(why);
        if (onFallback) onFallback();
    };
    if (isMatchmakingInProgress) return fallBack("[MatchMaking] Matchmaking already in progress");
    ClearMatchmaking();
    if (!ShouldUseLeaderboardMatchmaking())
        return fallBack("[MatchMaking] Leaderboard matchmaking not available, using bot system");

    // Here the list of players would be asked.
    isMatchmakingInProgress = true;
    auto [target, gap] = CalculateTargetTrophies();
    lastSearchMinTrophies = std::max(target - gap, 0);
    lastSearchMaxTrophies = target + gap;
    TesLog::Log(Format("[MatchMaking] Player has {0} trophies, searching by_score [{1}-{2}]", PlayerTrophies(),
                       lastSearchMinTrophies, lastSearchMaxTrophies));
}

int MatchMakingController::WinIndexShift(float winIndex) {
    constexpr float bad = 0.3f, good = 0.7f;
    if (winIndex < bad) return -int((1 - winIndex / bad) * 50);
    if (winIndex > good) return int((winIndex - good) / (1 - good) * 30);
    return 0;
}

std::pair<int, int> MatchMakingController::CalculateTargetTrophies() const {
    auto [lowest, highest] = GetCurrentArenaTrophyRange();
    float winIndex = GetWinIndex();
    int streak = GameController::Instance()->GetWinStreak(), gap = MatchMakingSettings::GetConfig()->trophySearchGap;
    int shift = std::min(4 * streak, mostForStreak) + WinIndexShift(winIndex);
    int target = std::clamp(std::max(PlayerTrophies() + shift, 0), lowest, highest);
    TesLog::Log(
        Format("[MatchMaking] Target calculation: player={0}, arena=[{1}-{2}], winIndex={3:F2}, streak={4}, "
               "target={5}, gap=±{6}",
               PlayerTrophies(), lowest, highest, winIndex, streak, target, gap));
    return {target, gap};
}

float MatchMakingController::GetWinIndex() const {
    bool areHumanLike = Ravelok::BotConfig::GetConfig()->humanLikeBots;
    auto opponents = areHumanLike ? Ravelok::HumanLikeBots::HumanLikeBotController::Instance() : nullptr;
    return opponents ? opponents->GetWinIndex() : 0.5f;
}

std::pair<int, int> MatchMakingController::GetCurrentArenaTrophyRange() const {
    const ArenaData& arena = SOHolder::Instance()->GetArenaData(CurrentArena());
    return {arena.trophiesRequired,
            arena.maxTrophies == ArenaData::openEnd ? std::numeric_limits<int>::max() : arena.maxTrophies};
}

int MatchMakingController::GetMaxTrophyDifference() const {
    return MatchMakingSettings::GetConfig()->maxTrophyDifference;
}

int MatchMakingController::GetMatchedEnemyTrophies() const {
    return useLeaderboardMatchmaking && selectedOpponent ? selectedOpponent->Trophies : -1;
}

std::string MatchMakingController::GetEffectiveEnemyUserId() const {
    if (IsUsingOverrideEnemyId()) return overrideEnemyUserId;
    return selectedOpponent ? selectedOpponent->PlayerId : "";
}

std::string MatchMakingController::GetDebugInfo() const {
    if (!selectedOpponent) return "No opponent selected";
    int difference = selectedOpponent->Trophies - PlayerTrophies();
    return Format("Range: [{0}-{1}], Candidates: {2}, Selected: {3} ({4} trophies, {5})", lastSearchMinTrophies,
                  lastSearchMaxTrophies, lastCandidateCount, selectedOpponent->DisplayName, selectedOpponent->Trophies,
                  (difference >= 0 ? "+" : "") + std::to_string(difference));
}
