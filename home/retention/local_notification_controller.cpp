#include "home/retention/local_notification_controller.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/game_settings.h"
#include "core/localization/words.h"
#include "engine/app/application.h"
#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "engine/data/preferences.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/retention/desktop_notes.h"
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

// For whom tries them out.
void Explain(const std::string& decision, const std::string& type, const std::string& seconds,
             const std::string& reason = "") {
    if (!Ravelok::DebugSettings::GetConfig()->enableTestNotifications) return;
    const std::string end = reason.empty() ? "" : " | " + reason;
    Log::Warning("[LocalNotifications] " + decision + " | " + type + " | seconds=" + seconds + end);
}

}  // namespace

LocalNotificationController::Desktop LocalNotificationController::desktop{
    DesktopNotes::AreThere, DesktopNotes::Show, DesktopNotes::ShowLater, DesktopNotes::Forget};

void LocalNotificationController::OnSingletonInit() {
    if (notificationGroups.empty())
        if (auto config = Assets<Catalogue>::Load("config/notifications")) notificationGroups = config->groups;
    RequestAuthorization({});
    ClearNotifications();
    Application::onPaused.Add(this, &LocalNotificationController::OnPaused);
    // Who closes the game is reminded all the same.
    Application::onQuit.Add(this, [this] {
        if (desktop.showLater) desktop.showLater(scheduled);
    });
}

void LocalNotificationController::ClearNotifications() {
    scheduled.clear();
    if (desktop.forget) desktop.forget();
}

bool LocalNotificationController::NotificationsInPrefs() { return Preferences::Device().GetInt(enabledKey, 1) == 1; }

// A desktop asks nobody: it can show notes, or it can't.
void LocalNotificationController::RequestAuthorization(const std::function<void(bool)>& granted) {
    if (!NotificationsInPrefs()) return;
    notificationsEnabled = desktop.isAvailable();
    Log::Info(notificationsEnabled ? "Notification permission granted." : "Notification permission denied.");
    if (notificationsEnabled && initialized) return;
    initialized = notificationsEnabled;
    if (granted) granted(notificationsEnabled);
}

void LocalNotificationController::OnPaused(bool isPaused) {
    if (!isPaused) return ClearNotifications();
    scheduled.clear();
    SchudleAllNotifications();
}

void LocalNotificationController::OnFrame() {
    while (!scheduled.empty() && scheduled.front().fireTime <= DeviceClock::Now()) {
        const Reminder due = scheduled.front();
        scheduled.erase(scheduled.begin());
        // The computer may have slept over many: only the latest comes.
        if (scheduled.empty() || DeviceClock::Now() < due.EndBefore(scheduled.front())) desktop.show(due);
    }
}

void LocalNotificationController::ScheduleNotification(const std::string& title, const std::string& message, int delay,
                                                       const std::string& largeIcon) {
    Reminder reminder{title, message, largeIcon.empty() ? defaultIcon : largeIcon,
                      DeviceClock::Now() + TimeSpan::FromSeconds(delay)};
    const auto place = std::ranges::upper_bound(scheduled, reminder.fireTime, {}, &Reminder::fireTime);
    scheduled.insert(place, std::move(reminder));
}

std::string LocalNotificationController::ScheduleNotificationInDays(const std::string& title, const std::string& text,
                                                                    int daysLater, int extraDelayInSeconds,
                                                                    const std::string& largeIcon) {
    if (!LoginStreakController::Instance()) return "n/a";
    const int delay = GetDelaySecondsUntilNextRewardNotification(NetworkDateTime::Now(), daysLater);
    ScheduleNotification(title, text, extraDelayInSeconds + delay, largeIcon);
    return std::to_string(extraDelayInSeconds + delay);
}

void LocalNotificationController::ScheduleTestNotifications() {
    if (!Ravelok::DebugSettings::GetConfig()->enableTestNotifications) return;
    Log::Info("[LocalNotifications] Test notifications logging is enabled.");
    Log::Info("Notifications are enabled for testing purposes");
    const auto test = [this](int seconds, const char* type, const char* title, const char* message, const char* icon) {
        ScheduleNotification(title, message, seconds, icon);
        Explain("SCHEDULE", std::string("TEST/Immediate:") + type, std::to_string(seconds), "Test send");
    };
    if (NotificationsInPrefs() && initialized) {
        test(20, "NewDay", "A New Day in the Castle!",
             "🎁📜 Claim your daily login, complete new quests, and grab free shop items.", "icon_quest");
        test(30, "UpgradeComplete", "🏰 Upgrade Complete! 🔨",
             "Your castle has been upgraded! Explore the new features and strengthen your defenses for the battles "
             "ahead!",
             "");
    } else {
        test(20, "BuildingFinished", "🏰 Building Finished! 🔨",
             "The next part of your castle has been successfully built! Check it out and continue your journey toward "
             "greatness!",
             "");
        test(30, "NewOffer", "New Offer!", "🏴☠️ Treasure Hunt is live! Grab time-limited loot.", "icon_treasurehunt");
    }
}

void LocalNotificationController::SchudleAllNotifications() {
    ScheduleTestNotifications();
    if (!NotificationsInPrefs() || !initialized)
        return Explain(
            "SKIP", "ALL/Guard", "n/a",
            Format("Abort scheduling: NotificationsInPrefs={0} initialized={1}.", NotificationsInPrefs(), initialized));
    Explain("SCHEDULE", "ALL/Guard", "n/a", "Proceeding with scheduling.");
    const auto title =
        ChooseRotatingLocalizedNotificationKey("notification_dailes_title_1", 1, {GroupId::DailyResetTitles});
    const auto body = ChooseRotatingLocalizedNotificationKey(
        "notification_dailyReset_1", 1, {GroupId::DailyReset, GroupId::DailyLogin, GroupId::DailyQuests});
    const auto tomorrow =
        ScheduleNotificationInDays(Words(title.LocalizationKey), Words(body.LocalizationKey), 1, 0, body.IconId);
    Explain("SCHEDULE", "DAILY/Day1Fallback", tomorrow);
    const auto nextDay = ScheduleNotificationInDays(Words("notification_dailyLoginMissed_title"),
                                                    Words("notification_dailyLoginMissed"), 2, 0, "");
    Explain("SCHEDULE", "DAILY/Day2Fallback", nextDay);
    ScheduleNotificationForNextEvent();
    Explain("SCHEDULE", "CASTLE/BuildingAndUpgrading", "n/a",
            "Evaluating per-part delays (only schedules if delay > 30s).");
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
        return Explain("SKIP", "EVENT/Monetization", "n/a", "eventExists=False");
    const auto next = events->GetNextEvent();
    if (!next) return Explain("SKIP", "EVENT/Monetization", "n/a", "eventExists=False");
    const auto& event = *next->config;
    const auto seconds =
        ScheduleNotificationInDays(Words("notification_chainOffer_title"), Words(event.notificationMessageKey),
                                   next->calendarDaysUntilStart, 1800, event.notificationLargeIconName);
    Explain("SCHEDULE", "EVENT/Monetization", seconds,
            Format("daysUntilNextEvent={0} messageKey={1} largeIcon={2}", next->calendarDaysUntilStart,
                   event.notificationMessageKey, event.notificationLargeIconName));
}

void LocalNotificationController::ScheduleNotificationsForCastleBuildingAndUpgrading() {
    auto works = TimedCastleBuildingController::Instance();
    if (!works) return;
    const auto tell = [this](const TimedCastleBuildingController::Jobs& jobs, const std::string& what) {
        const std::string key = "notification_castle" + what;
        for (const auto& job : jobs) {
            const int delay = SecondsUntil(job.endBuildingTime);
            if (delay <= worthTelling) {
                Explain("SKIP", "CASTLE/" + what, std::to_string(delay), "threshold: > 30s");
                continue;
            }
            ScheduleNotification(Words(key + "_title"), Words(key), delay);
            Explain("SCHEDULE", "CASTLE/" + what, std::to_string(delay));
        }
    };
    tell(works->partsBuilding, "PartBuilt");
    tell(works->partsUpgrading, "PartUpgraded");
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
