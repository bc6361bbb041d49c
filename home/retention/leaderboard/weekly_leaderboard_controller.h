#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/vector.h"
#include "home/retention/leaderboard/weekly_history_data.h"
#include "home/retention/leaderboard/weekly_leaderboard_data.h"

class WeeklyLeaderboardButtonHandler;

// A week's race against 99 rivals: one point for each battle won. The rivals are invented. They
// gather their points along their own curves whenever the game scene begins, and the strongest
// are held near a player who is quick. At the end of a week the rank earns a reward, which is
// paid after the next battle.
class WeeklyLeaderboardController : public MonoSingleton<WeeklyLeaderboardController> {
public:
    // From config/weekly_leaderboard, unless there are milestones before the start.
    int numberOfOtherPlayers = 99;
    std::vector<EndOfWeekReward> endOfWeekRewards;  // from the easiest to the hardest
    Vec2 highestScoreBound{48, 70}, lowestScoreBound{2, 6};
    int adjustingBound = 40;
    Ref<WeeklyLeaderboardButtonHandler> wlbButtonHandler;  // set by the scene

    std::optional<WeeklyLeaderboardData> leaderboardData;
    std::vector<WeeklyLeaderboardPlayerEntry> leaderboardPlayersData;
    WeeklyHistoryData weeklyHistoryData;
    EndOfWeekAchievedReward endOfWeekAchievedReward;
    Event<> onRewardEarned;  // by a week that has ended while the menu was open

    void IncreasePlayerPoints();
    int GetPlayerPoints() const { return leaderboardData ? leaderboardData->playerPoints : 0; }
    DateTime GetStartedDateTime() const;

    int GetPlayerRank(int playersPoints) const;
    int GetPlayerCurrentRank() const { return GetPlayerRank(GetPlayerPoints()); }
    // Whether the last point has moved the player up.
    bool CheckForChangeInRanks() const;
    // Whether the player stands above that rival.
    bool ComparePlayerRankWithFake(int playerPoints, int fakePlayerPoints, DateTime fakePlayerPointsLastUpdated) const;
    void SortLeaderboardPlayersData();
    std::vector<WeeklyLeaderboardPlayerEntry>& GetWeeklyLeaderboardPlayersDataSorted();

    std::pair<int, int> GetRewardAmountForRank(int playerRank) const;  // coins, wood
    const EndOfWeekAchievedReward& GetEndOfWeekAchievedReward() const { return endOfWeekAchievedReward; }
    void ResetEndOfWeekAchievedReward();

    // From 0 to 1.
    static float GetNormalizedLeaderboardTime(DateTime startedDateTime);
    static bool CheckForNewWeek(DateTime savedStartedDate);
    static DateTime GetNewWeekStartedDate(DateTime savedStartedDate);
    // Week 1 began on 2 February 2026; weeks without a number are -1.
    static int GetWeekNumber(DateTime startedDateTime);
    std::string GetTimeLeftInWeek() const;

    void OpenAnimatedLeaderboardPanel();
    void OpenEndOfWeekRewardPanel();

    int GetNumberOfOtherPlayers() const { return numberOfOtherPlayers; }
    const std::vector<EndOfWeekReward>& GetEndOfWeekRewards() const { return endOfWeekRewards; }
    const WeeklyHistoryData& GetWeeklyHistoryData() const { return weeklyHistoryData; }
    Ref<WeeklyLeaderboardButtonHandler> GetWlbButtonHandler() const { return wlbButtonHandler; }

    // A rival held back gets along without a head start.
    static Curve ScaleCurve(const Curve& source, float multiplier);

    // What it is made of. The scene asks early, to make room for the rewards.
    void ReadConfig();

    // For developers.
    void UpdateLeaderboardStartDate(DateTime newDateTime);
    void UpdateLeaderboardPlayerPoints(int newPoints);
    static void ResetLastBalanceTime();

protected:
    void OnInitialized() override;

private:
    struct Config;
    void BeginWeek(DateTime start);
    void ContinueWeek(bool hadAvatars);
    void OnDayBegun();
    void SettleWeek();
    void MoveRivalsOn();
    void SaveWeek() const;
    void GenerateFakeLeaderboardEntries();
    static std::string AvatarFor(const std::string& name);
    void SimulateFakePlayerProgress(DateTime weekStartDateTime);
    void AdjustRivalsFinalPoints();
    void HoldBack(float pace);
};
