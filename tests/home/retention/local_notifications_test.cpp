// Reminders while the game is minimised.
#include "core/game_settings.h"
#include "engine/app/application.h"
#include "engine/base/device_clock.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/retention/local_notification_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;

namespace {

class Reminders : public GameWorld {
protected:
    Reminders() {
        GoTo(DateTime(2026, 3, 15, 12));
        LocalNotificationController::desktop = {[] { return true; },
                                                [this](const auto& reminder) { shown.push_back(reminder.title); }};
        reminders = SceneObject::Create("Reminders")->Add<LocalNotificationController>();
        Frames(1);
    }
    ~Reminders() override {
        LocalNotificationController::desktop = usual;
        DeviceClock::LetGo();
    }
    static void GoTo(DateTime now) {
        DeviceClock::StandAt(DeviceClock::ToUtc(now));
        NetworkDateTime::UpdateNetworkDateTime(now);
    }

    LocalNotificationController::Desktop usual = LocalNotificationController::desktop;
    std::vector<std::string> shown;
    Ref<LocalNotificationController> reminders;
};

TEST_F(Reminders, TellOfWorksThatEndWhileThePlayerIsAway) {
    Start<TimedCastleBuildingController>();
    auto works = TimedCastleBuildingController::Instance();
    works->partsBuilding = {{{}, NetworkDateTime::Now() + TimeSpan::FromSeconds(30)},
                            {{}, NetworkDateTime::Now() + TimeSpan::FromSeconds(90)}};
    Application::onPaused(true);
    EXPECT_EQ(reminders->scheduled.size(), 1u);
    GoTo(DateTime(2026, 3, 15, 12, 1, 29));
    Frames(1);
    EXPECT_TRUE(shown.empty());
    GoTo(DateTime(2026, 3, 15, 12, 1, 31));
    Frames(1);
    EXPECT_EQ(shown.size(), 1u);
    LocalNotificationController::desktop.forget = [this] { shown.clear(); };
    Application::onPaused(false);
    EXPECT_TRUE(reminders->scheduled.empty());
    EXPECT_TRUE(shown.empty()) << "what it told, the player sees now";
}

TEST_F(Reminders, TellWhatAUnitHasLearned) {
    Start<CurrencyController, ArenaProgressionController, UnitsHolder, CardController, TimedUnitsUpgradeController>();
    CardController::Instance()->GetUnitCardData("Scout")->targetUpgradeLevel = 1;
    TimedUnitsUpgradeController::Instance()->unitsUpgrading = {
        {"Scout", NetworkDateTime::Now() + TimeSpan::FromHours(1)}};
    Application::onPaused(true);
    ASSERT_EQ(reminders->scheduled.size(), 1u);
    EXPECT_EQ(reminders->scheduled[0].message, "Scout has reached level 2.");
}

TEST_F(Reminders, AreOneAfterASleep) {
    for (const int minutes : {60, 180, 181, 240})
        reminders->ScheduleNotification(std::to_string(minutes), "", minutes * 60);
    GoTo(DateTime(2026, 3, 15, 15, 30));
    Frames(1);
    EXPECT_EQ(shown, std::vector<std::string>{"181"});
    GoTo(DateTime(2026, 3, 15, 16));
    Frames(1);
    EXPECT_EQ(shown.size(), 2u);
}

TEST_F(Reminders, AllComeWhenTwoAreDueTogether) {
    for (const int seconds : {60, 61}) reminders->ScheduleNotification("", "", seconds);
    GoTo(DateTime(2026, 3, 15, 12, 2));
    Frames(1);
    EXPECT_EQ(shown.size(), 2u);
}

TEST_F(Reminders, ComeInTheMorning) {
    const auto delay = [](DateTime login, int days) {
        return LocalNotificationController::GetDelaySecondsUntilNextRewardNotification(login, days) / 3600.;
    };
    EXPECT_NEAR(delay(DateTime(2026, 3, 15), 1), 20, 0.01);
    EXPECT_NEAR(delay(DateTime(2026, 3, 10), 2), 20, 0.01);  // every second day since the 10th
    EXPECT_NEAR(delay(DateTime(2026, 3, 9), 7), 20, 0.01);
}

// The last visit is forgotten only once the streak is saved or lost.
TEST_F(Reminders, CountTheDaysFromTodayOn) {
    Start<LoginStreakController>();
    LoginStreakController::Instance()->SaveLastLoginMidnightUtc(DateTime(2026, 3, 12));
    reminders->ScheduleNotificationInDays("", "", 4, 1800, "");
    EXPECT_EQ(reminders->scheduled.front().fireTime, DateTime(2026, 3, 19, 8, 30));
}

TEST_F(Reminders, ChangeTheirWordsFromDayToDay) {
    EXPECT_EQ(LocalNotificationController::GetRotatingIndex(4, 1), 4);
    GoTo(DateTime(2026, 3, 16, 12));
    EXPECT_EQ(LocalNotificationController::GetRotatingIndex(4, 1), 1);
    EXPECT_EQ(LocalNotificationController::GetRotatingIndex(0, 1), 1);
}

TEST_F(Reminders, ReachWhoHasClosedTheGame) {
    std::vector<std::string> later;
    LocalNotificationController::desktop.showLater = [&](const auto& left) {
        for (const auto& reminder : left) later.push_back(reminder.largeIcon);
    };
    LocalNotificationController::desktop.forget = [&] { later.clear(); };
    Start<TimedCastleBuildingController>();
    TimedCastleBuildingController::Instance()->partsBuilding = {{{}, NetworkDateTime::Now() + TimeSpan::FromHours(1)}};
    Application::onPaused(true);
    Application::onQuit();
    EXPECT_EQ(later, std::vector<std::string>{"game_icon"});
    Destroy(Ref<SceneObject>(reminders->Object()));
    Frames(1);
    SceneObject::Create("Next game")->Add<LocalNotificationController>();
    EXPECT_TRUE(later.empty());
}

// Also who has none sees that they would come.
TEST_F(Reminders, CanBeTriedOut) {
    Ravelok::DebugSettings wanted;
    wanted.enableTestNotifications = true;
    Ravelok::DebugSettings::Install(wanted);
    reminders->initialized = false;
    Application::onPaused(true);
    ASSERT_EQ(reminders->scheduled.size(), 2u);
    EXPECT_EQ(reminders->scheduled[0].fireTime - DeviceClock::Now(), TimeSpan::FromSeconds(20));
    EXPECT_EQ(reminders->scheduled[1].largeIcon, "icon_treasurehunt");
}

}  // namespace
