// A new day begins while the player looks at something else. Nothing lies on anything else, and all leads back.
#include <gmock/gmock.h>

#include "engine/ui/label.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"
#include "home/progression/menu_panel.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/store/iap/store_controller.h"
#include "player/career/player_stats.h"
#include "sdk/network_date_time.h"
#include "tests/scenes/way_back.h"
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
    EXPECT_THAT(strip->descriptionField->Text(), testing::EndsWith(" 9s"));
    NetworkDateTime::UpdateNetworkDateTime(evening + TimeSpan::FromDays(1) + TimeSpan::FromSeconds(11));
    RunningGame::PlayFor(0.1);
    KeepShot("midnight_chests");
    EXPECT_EQ(days->claimedToday, 0);
    EXPECT_TRUE(strip->headerText->IsActive());
    EXPECT_FALSE(strip->dailyWinRewardItems.front()->collectedCheck->IsActive());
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
