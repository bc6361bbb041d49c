#pragma once
#include "core/mono_singleton.h"
#include "engine/base/date_time.h"

// What the last week has earned; -1 stands for nothing.
struct EndOfWeekAchievedReward {
    int coinsRewardAmount = -1, woodRewardAmount = -1;
    bool IsCollectable() const { return coinsRewardAmount != -1; }
};

// The player's points in this week's race.
struct WeeklyLeaderboardData {
    DateTime startedDateTime;
    int playerPoints = 0;
    DateTime pointsLastUpdated;

    static void Fields(auto& field) {
        using W = WeeklyLeaderboardData;
        field("startedDateTime", &W::startedDateTime)("playerPoints", &W::playerPoints);
        field("pointsLastUpdated", &W::pointsLastUpdated);
    }
};

// A week's race against players of the same rank. There are no rivals yet, only the points.
class WeeklyLeaderboardController : public MonoSingleton<WeeklyLeaderboardController> {
public:
    EndOfWeekAchievedReward endOfWeekAchievedReward;
    WeeklyLeaderboardData data;

    void IncreasePlayerPoints();
    void ResetEndOfWeekAchievedReward() { endOfWeekAchievedReward = {}; }

protected:
    void OnInitialized() override;
};
