// A new day begins while the player looks at something else. Nothing lies on anything else, and all leads back.
#include <gmock/gmock.h>

#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/cards/notify_dot_with_upgrades_handler.h"
#include "home/progression/menu_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_panel.h"
#include "home/retention/leaderboard/weekly_leaderboard_button_handler.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_panel.h"
#include "home/retention/leaderboard/wlb_fake_player_item.h"
#include "home/retention/leaderboard/wlb_player_item.h"
#include "home/retention/quests/quest_controller.h"
#include "home/retention/streak/login_reward_item.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/career/player_stats.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/way_back.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Mistvale::NetworkDateTime;

namespace {

class Midnight : public PlayerTest {
protected:
    Midnight() { RunningGame::step = 0.05; }
    ~Midnight() override { RunningGame::step = usualStep; }

    // With all windows within reach.
    static void BeSeasoned(SaveController& save) {
        save.Save("CurrentArenaIndex", false, 4);
        save.Save("PlayerStats", false, PlayerStats::SaveData{.wins = 12, .losses = 4, .gameAmount = 16});
    }

    static inline const double usualStep = RunningGame::step;
};

TEST_F(Midnight, FindsEveryWindowInOrder) {
    DateTime evening(2026, 3, 5, 23, 59, 50);
    NetworkDateTime::UpdateNetworkDateTime(evening);
    GameScene game(BeSeasoned);
    const auto menu = MenuPanel::Instance;
    ASSERT_TRUE(GoBackTo(menu->battleButton->Object()));
    struct Window {
        const char* name;
        Ref<SceneObject> button;
    };
    for (const auto& [name, button] : {Window{"menu", nullptr},
                                       {"calendar", menu->streakButton},
                                       {"quests", menu->questsButton},
                                       {"shop", menu->shopButton},
                                       {"castle", menu->castleButton},
                                       {"units", menu->unitsButton}}) {
        if (button) RunningGame::Press(button);
        RunningGame::PlayFor(1);
        KeepShot(std::string("midnight_before_") + name);
        NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromSeconds(11));
        RunningGame::PlayFor(3);
        KeepShot(std::string("midnight_") + name);
        EXPECT_TRUE(GoBackTo(menu->battleButton->Object())) << name;
        EXPECT_TRUE(menu->isOpen) << name;
        evening = evening + TimeSpan::FromDays(1);
        NetworkDateTime::UpdateNetworkDateTime(evening);
    }
}

TEST_F(Midnight, BringsNewChestsWhileThePlayerLooksAtTheOldOnes) {
    const DateTime evening(2026, 3, 5, 23, 59, 50);
    NetworkDateTime::UpdateNetworkDateTime(evening);
    GameScene game(BeSeasoned);
    ASSERT_TRUE(GoBackTo(MenuPanel::Instance->battleButton->Object()));
    auto days = DailyWinRewardsController::Instance();
    auto strip = MenuDailyWinRewardsTracker::Instance();
    const auto winRound = [&] {
        while (days->RemainingToday() > 0) days->OnMatchEnded(true);
        strip->SetData();
    };
    winRound();
    strip->OnRefreshDailiesClicked();
    winRound();
    ASSERT_TRUE(strip->allRewardsLocked);
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromSeconds(11));
    strip->OnRefreshDailiesClicked();  // in the very moment
    EXPECT_EQ(days->currentSequence, 1) << "a new day has all its rounds";

    while (days->currentSequence + 1 < days->numberOfSequencesPerDay) {
        winRound();
        strip->OnRefreshDailiesClicked();
    }
    winRound();
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromDays(1));
    RunningGame::PlayFor(0.1);
    EXPECT_THAT(strip->descriptionField->Text(), testing::EndsWith(" 00h 00m"));
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromDays(1) + TimeSpan::FromSeconds(11));
    RunningGame::PlayFor(0.1);
    KeepShot("midnight_chests");
    EXPECT_EQ(days->claimedToday, 0);
    EXPECT_TRUE(strip->headerText->IsActive());
    EXPECT_FALSE(strip->dailyWinRewardItems.front()->collectedCheck->IsActive());
}

TEST_F(Midnight, UnlocksTheLastDayOfTheCalendar) {
    const DateTime evening(2026, 3, 5, 23, 59, 50);
    NetworkDateTime::UpdateNetworkDateTime(evening);
    GameScene game([&](SaveController& save) {
        BeSeasoned(save);
        save.Save("Streak", false, 5);
        save.Save("LastLoginMidnightUtc", false, evening.Date());
    });
    const auto calendar = LoginStreakController::Instance();
    EXPECT_TRUE(calendar->specialRewardItem->lockItem->IsActive());
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromSeconds(11));
    RunningGame::PlayFor(1);
    EXPECT_TRUE(calendar->HasClaimableReward());
    EXPECT_FALSE(calendar->specialRewardItem->lockItem->IsActive());
}

// A week is over at midnight as well. Its reward waits until the player is back in the menu.
TEST_F(Midnight, EndsTheRaceOfTheWeek) {
    const DateTime sunday(2026, 3, 8, 23, 59, 50);
    NetworkDateTime::UpdateNetworkDateTime(sunday);
    GameScene game([&](SaveController& save) {
        BeSeasoned(save);
        save.Save("WeeklyLeaderboardData", false,
                  WeeklyLeaderboardData{sunday.Date() - TimeSpan::FromDays(6), 90, sunday});
    });
    const auto menu = MenuPanel::Instance;
    const auto purse = CurrencyController::Instance();
    const auto week = WeeklyLeaderboardController::Instance();
    const auto isOver = [] { return PanelController::IsOpen<EndOfWeekRewardPanel>(); };
    ASSERT_TRUE(GoBackTo(menu->battleButton->Object()));
    week->GetWlbButtonHandler()->OpenLeaderboard();
    const auto race = PanelController::Find<WeeklyLeaderboardPanel>();
    NetworkDateTime::UpdateNetworkDateTime(sunday);
    RunningGame::PlayFor(0.1);
    EXPECT_THAT(race->weekEndTimerField->Text(), testing::EndsWith("00d 00h"));
    const std::string number = race->weekNumberField->Text();
    const int coins = purse->GetAmount(CurrencyType::Coin);
    NetworkDateTime::UpdateNetworkDateTime(sunday + TimeSpan::FromSeconds(11));
    RunningGame::PlayFor(2);
    EXPECT_FALSE(isOver()) << "somebody looks at the race";
    EXPECT_EQ(week->GetPlayerPoints(), 0) << "the next one has begun";
    EXPECT_NE(race->weekNumberField->Text(), number);
    EXPECT_THAT(race->weekEndTimerField->Text(), testing::EndsWith("06d 23h"));
    KeepShot("midnight_race");
    const auto height = [](const auto& row) { return row->Place().Position().y; };
    EXPECT_LT(height(race->playerItem), height(race->fakePlayerItems.back())) << "the last of them, without a point";
    const int reward = week->endOfWeekAchievedReward.coinsRewardAmount;
    EXPECT_GT(reward, 0);

    RunningGame::Press(PanelController::Find<TopBarPanel>()->homeButton);
    for (int taps = 0; taps < 10 && !isOver(); ++taps) {  // the calendar comes first
        RunningGame::PlayFor(1);
        if (auto out = WayOut::Nearest(); out && !isOver()) RunningGame::Press(out);
    }
    EXPECT_TRUE(isOver());
    RunningGame::PlayFor(2);
    KeepShot("midnight_week");
    EXPECT_TRUE(GoBackTo(menu->battleButton->Object()));
    EXPECT_GE(purse->GetAmount(CurrencyType::Coin), coins + reward);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), purse->GetAmount(CurrencyType::Coin));
}

TEST_F(Midnight, LetsFlyWhatForgottenQuestsPay) {
    const DateTime evening(2026, 3, 5, 23, 59, 50);
    NetworkDateTime::UpdateNetworkDateTime(evening);
    GameScene game(BeSeasoned);
    ASSERT_TRUE(GoBackTo(MenuPanel::Instance->battleButton->Object()));
    auto quests = QuestController::Instance();
    auto purse = CurrencyController::Instance();
    for (size_t i : {0, 1}) {
        const auto quest = quests->activeDailyQuests[i];
        quest->rewardType = RewardType::Coin;
        quest->rewardAmount = 40;
        quests->AddProgress(quest, quest->targetAmount, true);
    }
    const int coins = purse->GetShownAmount(CurrencyType::Coin);
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromSeconds(11));
    const auto isFlying = [] {
        return std::ranges::any_of(SceneObject::FindAll<UiParticles>(), [](const auto& flight) {
            return flight->IsFlying() && flight->sprite == Sprite::Find("icons/coin");
        });
    };
    ASSERT_TRUE(RunningGame::PlayUntil(1, isFlying));
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), coins);
    RunningGame::PlayFor(0.4);
    KeepShot("midnight_quests_pay");
    EXPECT_TRUE(MenuPanel::Instance->questsDot->Object()->IsActive());
    EXPECT_EQ(MenuPanel::Instance->questsDot->numberField->Text(), "!") << "there is nothing to fetch any more";
    RunningGame::PlayFor(1);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), coins + 80);
}

// The computer slept with the game open. Whatever the calendar showed by then, it lets the player go.
TEST_F(Midnight, KeepsNobodyWhoWasAwayForDays) {
    DateTime now(2026, 3, 5, 20, 0, 0);
    NetworkDateTime::UpdateNetworkDateTime(now);
    GameScene game(BeSeasoned);
    const auto menu = MenuPanel::Instance;
    const auto sleepFor = [&](int days) {
        now = now + TimeSpan::FromDays(days);
        NetworkDateTime::UpdateNetworkDateTime(now);
        RunningGame::PlayFor(3);
    };
    for (const int days : {2, 7, 1, 3}) {
        for (const auto& place : {Ref<SceneObject>(), menu->shopButton}) {
            ASSERT_TRUE(GoBackTo(menu->battleButton->Object())) << days;
            if (place) RunningGame::Press(place);
            sleepFor(1);
            sleepFor(days);
            KeepShot("away_for_" + std::to_string(days) + (place ? "_in_shop" : ""));
        }
    }
    EXPECT_TRUE(GoBackTo(menu->battleButton->Object()));
}

}  // namespace
