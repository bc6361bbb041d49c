// A week against invented rivals: how they gather their points, where the player stands, and what
// the end of the week earns.
#include <gmock/gmock.h>

#include "core/global_events.h"
#include "engine/math/random.h"
#include "home/match/leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_utils.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/profile_info_controller.h"
#include "player/purse/economy_scaler.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;
using Rival = WeeklyLeaderboardPlayerEntry;

namespace {

const DateTime monday(2026, 3, 2);  // the fifth week

class Week : public GameWorld {
protected:
    Week() { GoTo(monday + TimeSpan::FromHours(20)); }

    static void GoTo(DateTime now) { NetworkDateTime::UpdateNetworkDateTime(now); }
    void Begin() {
        Start<LeaderboardController, ProfileInfoController, WeeklyLeaderboardController>();
        week = WeeklyLeaderboardController::Instance();
    }
    static Rival With(int points, DateTime since) {
        Rival rival;
        rival.points = rival.finalPoints = points;
        rival.progressCurve = Curve::Constant(1);
        rival.lastUpdated = since;
        return rival;
    }

    Ref<WeeklyLeaderboardController> week;
};

TEST_F(Week, BeginsAtMidnightWithNinetyNineDifferentRivals) {
    Begin();
    EXPECT_EQ(week->GetStartedDateTime(), monday);
    std::set<std::string> names;
    for (const Rival& rival : week->leaderboardPlayersData) names.insert(rival.playerName);
    EXPECT_EQ(names.size(), 99u);
    EXPECT_GT(week->leaderboardPlayersData.front().points, week->leaderboardPlayersData.back().points);
    EXPECT_EQ(week->GetPlayerCurrentRank(), week->GetPlayerRank(0));
}

TEST_F(Week, BeginsAnewInTheOpenMenuWithRivalsWhoHavePoints) {
    Begin();
    GoTo(monday + TimeSpan::FromDays(7));
    GlobalEvents::OnDailyTimerReset();
    EXPECT_EQ(week->GetStartedDateTime(), monday + TimeSpan::FromDays(7));
    EXPECT_GT(week->leaderboardPlayersData.front().points, 0);
}

// Who is killed in the first minutes of a week gets the last one's rivals back from the cloud.
TEST_F(Week, BeginsAnewForRivalsOfTheLastOne) {
    Begin();
    GoTo(monday + TimeSpan::FromDays(6));
    Begin();
    const auto former = week->leaderboardPlayersData;
    GoTo(monday + TimeSpan::FromDays(7.1));
    Begin();
    SaveController::Instance()->Save("WeeklyLeaderboardPlayersData", false, former);
    Begin();
    EXPECT_LT(week->leaderboardPlayersData.front().points, former.front().points / 2);
}

TEST_F(Week, KeepsItsRivalsAndLetsThemGoOn) {
    Begin();
    auto before = week->leaderboardPlayersData;
    GoTo(monday + TimeSpan::FromDays(4));
    Begin();
    int sum = 0, sumBefore = 0;
    for (const Rival& rival : before) sumBefore += rival.points;
    for (const Rival& rival : week->leaderboardPlayersData) {
        auto same = std::ranges::find(before, rival.playerName, &Rival::playerName);
        ASSERT_NE(same, before.end());
        EXPECT_EQ(same->progressCurve, rival.progressCurve);
        EXPECT_GE(rival.points, same->points);
        sum += rival.points;
    }
    EXPECT_GT(sum, sumBefore * 3 / 2);
}

TEST_F(Week, PutsWhoWasThereFirstHigher) {
    Begin();
    week->leaderboardPlayersData = {With(5, monday), With(3, monday), With(3, monday + TimeSpan::FromDays(2))};
    for (int i = 0; i < 3; ++i) week->IncreasePlayerPoints();
    EXPECT_EQ(week->GetPlayerCurrentRank(), 3);
    EXPECT_FALSE(week->ComparePlayerRankWithFake(3, 3, monday));
    EXPECT_TRUE(week->ComparePlayerRankWithFake(3, 3, monday + TimeSpan::FromDays(2)));
    EXPECT_TRUE(week->CheckForChangeInRanks());  // 2 points were the last place
    week->IncreasePlayerPoints();
    EXPECT_EQ(week->GetPlayerCurrentRank(), 2);
    // Where both have come at the same moment, the list and the rank agree.
    week->leaderboardPlayersData = {With(4, NetworkDateTime::Now())};
    EXPECT_EQ(week->GetPlayerCurrentRank(), 1);
    EXPECT_TRUE(week->ComparePlayerRankWithFake(4, 4, NetworkDateTime::Now()));
    week->leaderboardPlayersData.clear();
    EXPECT_EQ(week->GetPlayerCurrentRank(), 1);
}

TEST_F(Week, PaysEveryMilestoneThatTheRankReaches) {
    Begin();
    week->endOfWeekRewards = {{50, 100, 10, "", ""}, {20, 200, 20, "", ""}, {10, 400, 40, "", ""}};
    EXPECT_EQ(week->GetRewardAmountForRank(51), std::pair(0, 0));
    EXPECT_EQ(week->GetRewardAmountForRank(20), std::pair(300, 30));
    EXPECT_EQ(week->GetRewardAmountForRank(1), std::pair(700, 70));
}

TEST_F(Week, PaysMoreInLaterArenas) {
    EconomyScaler::Initialize(std::make_shared<EconomyScalingConfigSO>());
    EconomyScaler::SetDebugNewEconomyOverride(true);
    const auto first = [&](int arena) {
        SaveController::Instance()->Save("CurrentArenaIndex", false, arena);
        Start<ArenaProgressionController, WeeklyLeaderboardController>([](SceneObject& controllers) {
            // The scene makes room for the rewards before anybody knows the arena.
            controllers.GetInChildren<WeeklyLeaderboardController>()->ReadConfig();
        });
        return WeeklyLeaderboardController::Instance()->endOfWeekRewards.front().coinsAmount;
    };
    const int plain = first(0);
    EXPECT_EQ(first(16), EconomyScaler::Scale(plain, CurrencyType::Coin, 16));
    EXPECT_GT(first(16), plain);
}

TEST_F(Week, EndsAfterSevenDaysAndIsBookedOnce) {
    Begin();
    week->UpdateLeaderboardPlayerPoints(500);
    GoTo(monday + TimeSpan::FromDays(7) - TimeSpan::FromMinutes(1));
    Begin();
    EXPECT_EQ(week->GetPlayerPoints(), 500);
    GoTo(monday + TimeSpan::FromDays(23));
    Begin();
    EXPECT_EQ(week->GetPlayerPoints(), 0);
    EXPECT_EQ(week->GetStartedDateTime(), monday + TimeSpan::FromDays(21));
    EXPECT_THAT(week->weeklyHistoryData.lastWeeks, testing::ElementsAre(WeeklyResult{5, 1, 500}));
    auto [coins, wood] = week->GetRewardAmountForRank(1);
    EXPECT_EQ(week->endOfWeekAchievedReward.achievedRank, 1);
    EXPECT_EQ(week->endOfWeekAchievedReward.coinsRewardAmount, coins);
    EXPECT_EQ(week->endOfWeekAchievedReward.woodRewardAmount, wood);
    week->ResetEndOfWeekAchievedReward();
    EXPECT_FALSE(week->endOfWeekAchievedReward.IsCollectable());
    EXPECT_FALSE(SaveController::Instance()->Exists("EndOfWeekAchievedReward"));
}

// Every few victories more are worth some ranks: nobody leaps from the middle to the top.
TEST_F(Week, RanksRunWithVictories) {
    constexpr int weeks = 24;
    DateTime start = monday;
    float last = 100;
    for (int victories = 30; victories <= 60; victories += 5) {
        float rank = 0;
        for (int i = 0; i < weeks; ++i, start = start + TimeSpan::FromDays(7)) {
            for (int day = 0; day < 7; ++day) {
                GoTo(start + TimeSpan::FromDays(day) + TimeSpan::FromHours(20));
                Begin();
                week->UpdateLeaderboardPlayerPoints(victories * (day + 1) / 7);
            }
            GoTo(start + TimeSpan::FromDays(7) + TimeSpan::FromHours(1));
            Begin();
            rank += float(week->weeklyHistoryData.lastWeeks.back().rank) / weeks;
        }
        EXPECT_LT(rank, last) << victories;
        EXPECT_GT(rank, victories == 30 ? 0 : last - 20) << victories;
        last = rank;
    }
}

// The game may end before a reward was handed over, again and again.
TEST_F(Week, KeepsItsRewardUntilItIsPaid) {
    Begin();
    const auto best = week->GetRewardAmountForRank(1);
    for (int ended = 1; ended <= 3; ++ended) {
        const bool hasPlayed = ended != 2;
        if (hasPlayed) week->UpdateLeaderboardPlayerPoints(500);
        GoTo(monday + TimeSpan::FromDays(7 * ended + 1));
        for (int start = 0; start < 2; ++start) {
            Begin();
            const int weeks = ended == 3 ? 2 : 1;
            EXPECT_EQ(week->endOfWeekAchievedReward.coinsRewardAmount, weeks * best.first);
            EXPECT_EQ(week->endOfWeekAchievedReward.woodRewardAmount, weeks * best.second);
        }
    }
    week->ResetEndOfWeekAchievedReward();
    Begin();
    EXPECT_FALSE(week->endOfWeekAchievedReward.IsCollectable());
}

TEST_F(Week, HoldsTheStrongestBelowAQuickPlayer) {
    Begin();
    week->UpdateLeaderboardPlayerPoints(60);
    GoTo(monday + TimeSpan::FromDays(3.5));
    Begin();  // on the way to 120 points
    std::vector<int> finals;
    for (const Rival& rival : week->leaderboardPlayersData)
        finals.push_back(rival.adjustedFinalPoints ? rival.adjustedFinalPoints : rival.finalPoints);
    std::ranges::sort(finals, std::greater());
    EXPECT_EQ(finals[0], 108);
    EXPECT_EQ(finals[9], 98);
    EXPECT_LT(finals[10], 98);

    // Not again within ten minutes; and who is slow meets them as they are.
    week->UpdateLeaderboardPlayerPoints(1);
    Begin();
    EXPECT_EQ(std::ranges::count(week->leaderboardPlayersData, 0, &Rival::adjustedFinalPoints), 89);
    GoTo(monday + TimeSpan::FromDays(3.5) + TimeSpan::FromMinutes(11));
    Begin();
    for (const Rival& rival : week->leaderboardPlayersData) EXPECT_EQ(rival.adjustedFinalPoints, 0);
}

struct Numbered {
    DateTime start;
    int number;
};
TEST(WeekNumbers, CountFromFebruary) {
    for (auto [start, number] : {Numbered{{2026, 1, 25}, -1},
                                 {{2026, 1, 26}, 0},
                                 {{2026, 2, 1}, 0},
                                 {{2026, 2, 2}, 1},
                                 {{2026, 2, 8}, 1},
                                 {{2026, 2, 9}, 2}})
        EXPECT_EQ(WeeklyLeaderboardController::GetWeekNumber(start), number) << start.ToIso();
}

TEST_F(Week, TellsTheTimeLeft) {
    Begin();
    EXPECT_EQ(week->GetTimeLeftInWeek(), "06d 04h");
    GoTo(monday + TimeSpan::FromDays(8));
    EXPECT_EQ(week->GetTimeLeftInWeek(), "00d 00h");
}

TEST(RivalCurves, RiseFromAHeadStartToTheEnd) {
    RandomSource chance(7), same(7);
    for (int i = 0; i < 20; ++i) {
        Curve curve = WeeklyLeaderboardUtils::GenerateHumanLikeCurve(chance, 0.1f, 0.3f, 6);
        EXPECT_EQ(curve, WeeklyLeaderboardUtils::GenerateHumanLikeCurve(same, 0.1f, 0.3f, 6));
        ASSERT_EQ(curve.Keys().size(), 6u);
        EXPECT_GE(curve.At(0), 0.1f);
        EXPECT_LT(curve.At(0), 0.3f);
        EXPECT_FLOAT_EQ(curve.At(1), 1);
        for (size_t k = 1; k < 6; ++k) EXPECT_GT(curve.Keys()[k].value, curve.Keys()[k - 1].value);
    }
    EXPECT_EQ(WeeklyLeaderboardUtils::GenerateHumanLikeCurve(chance, 0, 0, 0).Keys().size(), 2u);
}

TEST(RivalCurves, ShrinkForWhoIsHeldBack) {
    Rival rival;
    rival.finalPoints = 100;
    rival.progressCurve = Curve({{0, 0.2f}, {0.5f, 0.6f}, {1, 1}});
    rival.curveMultiplier = 0.5f;
    EXPECT_EQ(rival.GetTargetPoints(0), 20);  // not held back as long as there is no other end
    rival.adjustedFinalPoints = 50;
    EXPECT_EQ(rival.GetTargetPoints(0), 0);
    EXPECT_EQ(rival.GetTargetPoints(0.5f), 15);
    EXPECT_EQ(rival.GetTargetPoints(1), 50);
}

TEST(WeeklyHistory, KeepsTwelveWeeksAndTheBest) {
    WeeklyHistoryData history;
    EXPECT_FALSE(history.RecordCompletedWeek({-1, 1, 99}));
    for (int week = 1; week <= 13; ++week) history.RecordCompletedWeek({week, week == 1 ? 3 : 5, 41});
    history.RecordCompletedWeek({13, 4, 90});  // counted again
    EXPECT_EQ(history.lastWeeks.size(), 12u);
    EXPECT_EQ(history.lastWeeks.front().weekNumber, 2);
    EXPECT_EQ(history.lastWeeks.back().points, 90);
    EXPECT_EQ(history.bestWeek, (WeeklyResult{1, 3, 41}));
    history.RecordCompletedWeek({14, 3, 40});
    EXPECT_EQ(history.bestWeek->weekNumber, 1);
    history.RecordCompletedWeek({15, 3, 41});
    EXPECT_EQ(history.bestWeek->weekNumber, 15);
}

}  // namespace
