#pragma once
#include <optional>
#include <vector>

// How the player has ended one week.
struct WeeklyResult {
    int weekNumber = 0, rank = 0, points = 0;
    using SaveData = WeeklyResult;

    friend bool operator==(const WeeklyResult&, const WeeklyResult&) = default;
    static void Fields(auto& field) {
        using R = WeeklyResult;
        field("weekNumber", &R::weekNumber)("rank", &R::rank)("points", &R::points);
    }
};

// The last weeks of the leaderboard, and the best one of all.
class WeeklyHistoryData {
public:
    struct SaveData {
        std::vector<WeeklyResult> lastWeeks;
        std::optional<WeeklyResult> bestWeek;
        static void Fields(auto& field) { field("lastWeeks", &SaveData::lastWeeks)("bestWeek", &SaveData::bestWeek); }
    };

    int maxWeeks = 12;
    std::vector<WeeklyResult> lastWeeks;  // by their numbers, each once
    std::optional<WeeklyResult> bestWeek;

    WeeklyHistoryData() = default;
    explicit WeeklyHistoryData(SaveData saved) : lastWeeks(std::move(saved.lastWeeks)), bestWeek(saved.bestWeek) {}
    SaveData ToSave() const { return {lastWeeks, bestWeek}; }

    // False for a week without a number: there is nothing new to save.
    bool RecordCompletedWeek(const WeeklyResult& result);

private:
    void UpsertLastWeeks(const WeeklyResult& result);
    void TrimToMaxWeeks();
    void UpdateBestWeek(const WeeklyResult& result);
};
