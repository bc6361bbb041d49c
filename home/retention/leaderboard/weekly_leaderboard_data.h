#pragma once
#include <algorithm>
#include <string>

#include "core/known_things.h"
#include "engine/data/curve_record.h"

// What the week's last rank may earn. The milestones that a rank reaches add up.
struct EndOfWeekReward {
    int minimalRank = 0;  // reached with this rank or a better one
    int coinsAmount = 0, woodAmount = 0;
    std::string coinsVisual, woodVisual;  // names of pictures

    static void Fields(auto& field) {
        using R = EndOfWeekReward;
        field("minimalRank", &R::minimalRank)("coinsAmount", &R::coinsAmount)("woodAmount", &R::woodAmount);
        field("coinsVisual", &R::coinsVisual, Known::Picture)("woodVisual", &R::woodVisual, Known::Picture);
    }
};

// What the last week has earned, and those before it whose reward still waits. -1 stands for nothing.
struct EndOfWeekAchievedReward {
    int achievedRank = -1, coinsRewardAmount = -1, woodRewardAmount = -1;
    bool IsCollectable() const { return coinsRewardAmount != -1; }
    void Add(int rank, int coins, int wood) {
        achievedRank = rank;
        coinsRewardAmount = std::max(coinsRewardAmount, 0) + coins;
        woodRewardAmount = std::max(woodRewardAmount, 0) + wood;
    }

    static void Fields(auto& field) {
        using R = EndOfWeekAchievedReward;
        field("achievedRank", &R::achievedRank)("coinsRewardAmount", &R::coinsRewardAmount);
        field("woodRewardAmount", &R::woodRewardAmount);
    }
};

// The player's own week.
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

// One rival. The curve says which share of the final points shows at which moment of the week.
struct WeeklyLeaderboardPlayerEntry {
    std::string playerName, avatarId;
    int points = 0, finalPoints = 0;
    Curve progressCurve;
    DateTime lastUpdated;         // when the points last rose
    int adjustedFinalPoints = 0;  // holds instead of the final points, unless it is 0
    float curveMultiplier = 1;

    int GetTargetPoints(float normalizedTime) const;

    static void Fields(auto& field) {
        using E = WeeklyLeaderboardPlayerEntry;
        field("playerName", &E::playerName)("avatarId", &E::avatarId)("points", &E::points);
        field("finalPoints", &E::finalPoints)("progressCurve", &E::progressCurve)("lastUpdated", &E::lastUpdated);
        field("adjustedFinalPoints", &E::adjustedFinalPoints)("curveMultiplier", &E::curveMultiplier);
    }
};
