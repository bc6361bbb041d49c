#include "home/retention/leaderboard/weekly_history_data.h"

#include <algorithm>

bool WeeklyHistoryData::RecordCompletedWeek(const WeeklyResult& result) {
    if (result.weekNumber < 0) return false;
    UpsertLastWeeks(result);
    TrimToMaxWeeks();
    UpdateBestWeek(result);
    return true;
}

void WeeklyHistoryData::UpsertLastWeeks(const WeeklyResult& result) {
    auto known = std::ranges::find(lastWeeks, result.weekNumber, &WeeklyResult::weekNumber);
    if (known != lastWeeks.end())
        *known = result;
    else
        lastWeeks.push_back(result);
    std::ranges::stable_sort(lastWeeks, {}, &WeeklyResult::weekNumber);
}

void WeeklyHistoryData::TrimToMaxWeeks() {
    size_t most = size_t(std::max(maxWeeks, 0));
    if (lastWeeks.size() > most) lastWeeks.erase(lastWeeks.begin(), lastWeeks.end() - long(most));
}

// Of two equal weeks the later one is remembered.
void WeeklyHistoryData::UpdateBestWeek(const WeeklyResult& result) {
    bool isBetter = !bestWeek || result.rank < bestWeek->rank ||
                    (result.rank == bestWeek->rank && result.points >= bestWeek->points);
    if (isBetter) bestWeek = result;
}
