#include "home/retention/local_notification_controller.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <sstream>

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/localization/words.h"
#include "engine/app/application.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/data/preferences.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "sdk/network_date_time.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char *enabledKey = "Notifications", *defaultIcon = "game_icon";
constexpr int worthTelling = 30;  // seconds; whoever is back sooner sees it anyway

int SecondsUntil(DateTime end) {
    const double seconds = std::ceil((end - NetworkDateTime::Now()).TotalSeconds());
    return int(std::clamp(seconds, 0., double(std::numeric_limits<int>::max())));
}

// The program with which all desktops of this kind show notes.
std::string NotifyProgram() {
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');)
        if (std::string program = folder + "/notify-send"; access(program.c_str(), X_OK) == 0) return program;
    return "";
}

void ShowOnDesktop(const LocalNotificationController::Reminder& reminder) {
    std::string program = NotifyProgram(), title = reminder.title, message = reminder.message;
    if (program.empty()) return;
    std::string end = "--";  // no text is taken for an option
    char* words[] = {program.data(), end.data(), title.data(), message.data(), nullptr};
    // The game doesn't wait for it. Those that have ended are let go with the next one.
    static std::vector<pid_t> running;
    std::erase_if(running, [](pid_t child) { return waitpid(child, nullptr, WNOHANG) != 0; });
    if (pid_t child = 0; posix_spawn(&child, program.c_str(), nullptr, nullptr, words, environ) == 0)
        running.push_back(child);
}

struct Groups {
    std::vector<LocalNotificationController::RotatingLocalizedNotificationGroup> groups;
    static void Fields(auto& field) { field("groups", &Groups::groups); }
};

}  // namespace

LocalNotificationController::Desktop LocalNotificationController::desktop{[] { return !NotifyProgram().empty(); },
                                                                          ShowOnDesktop};

void LocalNotificationController::OnSingletonInit() {
    if (notificationGroups.empty())
        if (auto config = Assets<Groups>::Load("config/notifications")) notificationGroups = config->groups;
    RequestAuthorization({});
    Application::onPaused.Add(this, &LocalNotificationController::OnPaused);
}

bool LocalNotificationController::NotificationsInPrefs() { return Preferences::Device().GetInt(enabledKey, 1) == 1; }

// A desktop asks nobody: it can show notes, or it can't.
void LocalNotificationController::RequestAuthorization(const std::function<void(bool)>& granted) {
    if (!NotificationsInPrefs()) return;
    notificationsEnabled = desktop.isAvailable();
    if (notificationsEnabled && initialized) return;
    initialized = notificationsEnabled;
    if (granted) granted(notificationsEnabled);
}

void LocalNotificationController::OnPaused(bool isPaused) {
    ClearNotifications();
    if (isPaused) SchudleAllNotifications();
}

void LocalNotificationController::OnFrame() {
    while (!scheduled.empty() && scheduled.front().fireTime <= DeviceClock::Now()) {
        const Reminder due = scheduled.front();
        scheduled.erase(scheduled.begin());
        desktop.show(due);
    }
}

void LocalNotificationController::ScheduleNotification(const std::string& title, const std::string& message, int delay,
                                                       const std::string& largeIcon) {
    Reminder reminder{title, message, largeIcon.empty() ? defaultIcon : largeIcon,
                      DeviceClock::Now() + TimeSpan::FromSeconds(delay)};
    const auto place = std::ranges::upper_bound(scheduled, reminder.fireTime, {}, &Reminder::fireTime);
    scheduled.insert(place, std::move(reminder));
}

void LocalNotificationController::ScheduleNotificationInDays(const std::string& title, const std::string& text,
                                                             int daysLater, int extraDelayInSeconds,
                                                             const std::string& largeIcon) {
    auto streak = LoginStreakController::Instance();
    if (!streak) return;
    const int delay = GetDelaySecondsUntilNextRewardNotification(streak->LoadLastLoginMidnightUtc(), daysLater);
    ScheduleNotification(title, text, extraDelayInSeconds + delay, largeIcon);
}

void LocalNotificationController::SchudleAllNotifications() {
    if (!NotificationsInPrefs() || !initialized) return;
    const auto title =
        ChooseRotatingLocalizedNotificationKey("notification_dailes_title_1", 1, {GroupId::DailyResetTitles});
    const auto body = ChooseRotatingLocalizedNotificationKey(
        "notification_dailyReset_1", 1, {GroupId::DailyReset, GroupId::DailyLogin, GroupId::DailyQuests});
    ScheduleNotificationInDays(Words(title.LocalizationKey), Words(body.LocalizationKey), 1, 0, body.IconId);
    ScheduleNotificationInDays(Words("notification_dailyLoginMissed_title"), Words("notification_dailyLoginMissed"), 2,
                               0, "");
    ScheduleNotificationForNextEvent();
    ScheduleNotificationsForCastleBuildingAndUpgrading();
    ScheduleNotificationsForUnitTraining();
    if (auto week = WeeklyLeaderboardController::Instance()) {
        const int words = GetRotatingIndex(4, 1);
        const int delay = GetDelaySecondsUntilNextRewardNotification(week->GetStartedDateTime(), 7);
        ScheduleNotification(Words(Format("notification_wlb_title_{0}", words)),
                             Words(Format("notification_wlb_message_{0}", words)), delay + 3600, "icon_wlb");
    }
}

void LocalNotificationController::ScheduleNotificationForNextEvent() {
    auto events = MonetizationEvents::MonetizationEventController::Instance();
    auto arenas = ArenaProgressionController::Instance();
    if (!events || !arenas ||
        arenas->GetCurrentArenaIndex() < Ravelok::MonetizationEventsConfig::GetConfig()->unlockAtArenaIndex)
        return;
    if (const auto next = events->GetNextEvent())
        ScheduleNotificationInDays(Words("notification_chainOffer_title"), Words(next->config->notificationMessageKey),
                                   next->calendarDaysUntilStart, 1800, next->config->notificationLargeIconName);
}

void LocalNotificationController::ScheduleNotificationsForCastleBuildingAndUpgrading() {
    auto works = TimedCastleBuildingController::Instance();
    if (!works) return;
    const auto tell = [this](const TimedCastleBuildingController::Jobs& jobs, const std::string& key) {
        for (const auto& job : jobs)
            if (int delay = SecondsUntil(job.endBuildingTime); delay > worthTelling)
                ScheduleNotification(Words(key + "_title"), Words(key), delay);
    };
    tell(works->partsBuilding, "notification_castlePartBuilt");
    tell(works->partsUpgrading, "notification_castlePartUpgraded");
}

void LocalNotificationController::ScheduleNotificationsForUnitTraining() {
    auto trainings = TimedUnitsUpgradeController::Instance();
    auto cards = CardController::Instance();
    auto units = UnitsHolder::Instance();
    if (!Ravelok::UnitProgression::GetConfig()->timedUpgrading || !trainings || !cards || !units) return;
    const auto title =
        ChooseRotatingLocalizedNotificationKey("notification_unitTrained_title_1", 1, {GroupId::UnitTrained});
    for (const auto& training : trainings->unitsUpgrading) {
        const int delay = SecondsUntil(training.endTrainingTime);
        const auto card = cards->GetUnitCardData(training.unitID);
        const auto unit = card ? units->GetUnitDataById(card->cardID) : nullptr;
        if (delay <= worthTelling || !unit) continue;
        // The player reads levels from 1 on.
        ScheduleNotification(Words(title.LocalizationKey),
                             Format(Words("notification_unitTrained_message_1"), Words(unit->unitName_LOC),
                                    card->targetUpgradeLevel + 1),
                             delay);
    }
}

int LocalNotificationController::GetDelaySecondsUntilNextRewardNotification(DateTime lastLoginMidnight, int daysLater) {
    const TimeSpan step = TimeSpan::FromDays(std::max(daysLater, 1));
    DateTime morning = lastLoginMidnight.Date() + TimeSpan::FromDays(daysLater) + TimeSpan::FromHours(8);
    const TimeSpan late = NetworkDateTime::Now() - morning;
    // Whole steps at once: who has never been here before has a long way to go.
    if (late >= TimeSpan()) morning = morning + TimeSpan(step.Ticks() * (late.Ticks() / step.Ticks() + 1));
    return SecondsUntil(morning);
}

int LocalNotificationController::GetRotatingIndex(int count, int salt) {
    if (count <= 0) return 1;
    const DateTime today = NetworkDateTime::Now();
    const int day = today.Year() * 372 + today.Month() * 31 + today.Day() + salt * 1000 - 32;
    const int rest = day % count;
    return rest < 1 ? rest + count : rest;
}

LocalNotificationController::RotatingLocalizedNotificationSelection
LocalNotificationController::ChooseRotatingLocalizedNotificationKey(const std::string& fallbackLocalizationKey,
                                                                    int salt,
                                                                    const std::vector<GroupId>& allowedGroupIds) const {
    std::vector<const RotatingLocalizedNotificationGroup*> groups;
    int count = 0;
    for (const auto& group : notificationGroups) {
        if (!allowedGroupIds.empty() && !std::ranges::count(allowedGroupIds, group.id)) continue;
        groups.push_back(&group);
        count += int(group.keys.size());
    }
    int place = count ? GetRotatingIndex(count, salt) : 0;
    for (const auto* group : count ? groups : decltype(groups)()) {
        if (place < int(group->keys.size()))
            return {group->keys[size_t(place)], group->iconId.empty() ? defaultIcon : group->iconId};
        place -= int(group->keys.size());
    }
    return {fallbackLocalizationKey, defaultIcon};
}
