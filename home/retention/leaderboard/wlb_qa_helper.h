#pragma once
#include "engine/base/date_time.h"
#include "engine/object/component.h"

// A developer's way to another state of the week. It sits beside the leaderboard's controller.
class WLBQAHelper : public Component {
public:
    bool _active = false;
    bool changeStartDate = false;
    int day = 1, month = 1, year = 2025;
    bool changePlayerPoints = false;
    int playerPoints = 0;
    bool resetLastUpdateTime = false;

    bool Active() const { return _active; }
    DateTime GetQAWeeklyLeaderboardStartDate() const { return {year, month, day}; }
    int GetQAPlayerPoints() const { return playerPoints; }
    bool ShouldResetLastUpdateTime() const { return resetLastUpdateTime; }
};
