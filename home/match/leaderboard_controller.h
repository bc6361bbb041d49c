#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/mono_singleton.h"

// The names of invented opponents, and the door to a global list of players, behind which
// there is no service yet: none of its operations ever answers.
class LeaderboardController : public MonoSingleton<LeaderboardController> {
public:
    using Handler = std::function<void()>;

    std::vector<std::string> names;

    std::string GetRandomUsername() const;

    void PostGlobalLeaderboardScore(int, const Handler& = {}, const Handler& = {}) {}
    void FetchGlobalLeaderboardByTrophyRange(int, int, int, const Handler& = {}) {}
    void FetchGlobalLeaderboardByTrophyRangeWithPlayerData(int, int, int, const Handler& = {}) {}
    void FetchPlayerDataByOwnerIds(const std::vector<std::string>&, const Handler& = {}) {}
    void FetchPlayerGlobalRank(const std::function<void(int, int)>&, const Handler& = {}) {}
    bool IsFetchingLeaderboard() const { return false; }

protected:
    void OnInitialized() override;
};
