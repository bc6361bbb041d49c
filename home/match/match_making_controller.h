#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "core/mono_singleton.h"

namespace Ravelok {
struct MatchMakingSettings;
}

// An opponent out of the global list of players.
struct MatchedPlayerData {
    std::string PlayerId, DisplayName;
    int Trophies = 0;
    std::string AvatarId;  // number of the profile icon, as text
    std::string CountryCode;
};

// Decides whether the next opponent may be a real player of about the same rank. The list of
// players is not connected yet, so that nobody is ever found there and a bot steps in.
class MatchMakingController : public MonoSingleton<MatchMakingController> {
public:
    using Found = std::function<void(const MatchedPlayerData&)>;
    using Handler = std::function<void()>;

    std::string overrideEnemyUserId;  // always this player's profile, for tests

    const std::optional<MatchedPlayerData>& SelectedOpponent() const { return selectedOpponent; }
    bool UseLeaderboardMatchmaking() const { return useLeaderboardMatchmaking; }
    bool IsMatchmakingInProgress() const { return isMatchmakingInProgress; }
    int LastSearchMinTrophies() const { return lastSearchMinTrophies; }
    int LastSearchMaxTrophies() const { return lastSearchMaxTrophies; }
    int LastCandidateCount() const { return lastCandidateCount; }
    bool IsUsingOverrideEnemyId() const { return !overrideEnemyUserId.empty(); }

    void ClearMatchmaking();
    bool ShouldUseLeaderboardMatchmaking() const;
    void StartMatchmaking(Found onComplete, Handler onFallback);
    // The trophies a fair opponent has, and how far they may differ.
    std::pair<int, int> CalculateTargetTrophies() const;
    float GetWinIndex() const;
    std::pair<int, int> GetCurrentArenaTrophyRange() const;
    int GetMaxTrophyDifference() const;
    int GetMatchedEnemyTrophies() const;
    std::string GetEffectiveEnemyUserId() const;
    void FallbackToAroundPlayer(const Ravelok::MatchMakingSettings&, const Found&, const Handler&) {}
    std::string GetDebugInfo() const;

    // How far a player's luck of late shifts the wanted trophies: down after many losses.
    static int WinIndexShift(float winIndex);

protected:
    void OnInitialized() override { ClearMatchmaking(); }

private:
    std::optional<MatchedPlayerData> selectedOpponent;
    bool useLeaderboardMatchmaking = false, isMatchmakingInProgress = false;
    int lastSearchMinTrophies = 0, lastSearchMaxTrophies = 0, lastCandidateCount = 0;
};
