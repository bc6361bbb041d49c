/*
 * Counts the player's points in the weekly race and saves them after each one, so that a restart
 * goes on from the stored count.
 */
#include "retention/weekly_leaderboard_controller.h"

#include "core/save/save_controller.h"
#include "sdk/network_date_time.h"

namespace {
constexpr const char* dataKey = "WeeklyLeaderboardData";
}

void WeeklyLeaderboardController::OnInitialized() {
    if (auto save = SaveController::Instance()) data = save->Load<WeeklyLeaderboardData>(dataKey, false);
}

void WeeklyLeaderboardController::IncreasePlayerPoints() {
    data.pointsLastUpdated = Mistvale::NetworkDateTime::Now();
    // Tests the count before it grows: going from 0 to 1 sets the start.
    if (data.playerPoints++ == 0) data.startedDateTime = data.pointsLastUpdated;
    if (auto save = SaveController::Instance()) save->Save(dataKey, false, data);
}
