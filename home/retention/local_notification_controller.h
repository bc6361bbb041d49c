#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/known_things.h"
#include "core/persistent_singleton.h"
#include "engine/base/date_time.h"

// Reminders that the desktop shows while the game is minimised or closed: a new day, a castle that
// has grown, a week that is over. They are planned when the player leaves and forgotten when they
// come back.
class LocalNotificationController : public PersistentSingleton<LocalNotificationController> {
public:
    enum class RotatingLocalizedNotificationGroupId {
        DailyResetTitles,
        DailyReset,
        DailyLogin,
        DailyQuests,
        UnitTrained
    };
    using GroupId = RotatingLocalizedNotificationGroupId;
    friend constexpr GroupId LastNamed(GroupId) { return GroupId::UnitTrained; }

    // Words that take turns from day to day.
    struct RotatingLocalizedNotificationGroup {
        GroupId id = GroupId::DailyResetTitles;
        std::vector<std::string> keys;
        std::string iconId;

        static void Fields(auto& field) {
            using G = RotatingLocalizedNotificationGroup;
            field("id", &G::id)("keys", &G::keys, Known::Text)("iconId", &G::iconId, Known::Reminder);
        }
    };
    // config/notifications: the words, and the pictures beside them by the names that reminders have for them.
    struct Catalogue {
        std::vector<RotatingLocalizedNotificationGroup> groups;
        std::map<std::string, std::string> icons;

        static void Fields(auto& field) {
            field("groups", &Catalogue::groups);
            field("icons", &Catalogue::icons, Known::New(Known::Reminder), Known::Picture);
        }
    };
    struct RotatingLocalizedNotificationSelection {
        std::string LocalizationKey, IconId;
    };
    struct Reminder {
        std::string title, message, largeIcon;
        DateTime fireTime;  // of the device's clock

        // When it is out of date: the next one has come too, and not just beside it. A timer may be a minute late.
        DateTime EndBefore(const Reminder& next) const {
            return std::max(next.fireTime, fireTime + TimeSpan::FromMinutes(2));
        }
    };

    // What stands between the game and the desktop; tests listen here.
    struct Desktop {
        std::function<bool()> isAvailable;
        std::function<void(const Reminder&)> show;
        // For a closed game, and back; each may be absent.
        std::function<void(const std::vector<Reminder>&)> showLater;
        std::function<void()> forget;
    };
    static Desktop desktop;

    bool notificationsEnabled = true, initialized = false;
    std::vector<RotatingLocalizedNotificationGroup> notificationGroups;  // config/notifications, unless set before
    std::vector<Reminder> scheduled;

    bool IsInitialized() const { return initialized; }
    void InitializeManually() { initialized = true; }
    void ClearNotifications();
    void RequestAuthorization(const std::function<void(bool)>& granted);
    static bool NotificationsInPrefs();

    void ScheduleNotification(const std::string& title, const std::string& message, int delay,
                              const std::string& largeIcon = "");
    // On a later day than the last login, in the morning. Gives the seconds until then, for the log.
    std::string ScheduleNotificationInDays(const std::string& title, const std::string& text, int daysLater,
                                           int extraDelayInSeconds, const std::string& largeIcon);
    void SchudleAllNotifications();
    void ScheduleNotificationForNextEvent();
    void ScheduleNotificationsForCastleBuildingAndUpgrading();
    void ScheduleNotificationsForUnitTraining();

    // Nobody is woken up: not before 8 in the morning.
    static int GetDelaySecondsUntilNextRewardNotification(DateTime lastLoginMidnight, int daysLater);
    // From 1 to the count, another one each day.
    static int GetRotatingIndex(int count, int salt);
    RotatingLocalizedNotificationSelection ChooseRotatingLocalizedNotificationKey(
        const std::string& fallbackLocalizationKey, int salt, const std::vector<GroupId>& allowedGroupIds) const;

    void OnFrame() override;

protected:
    void OnSingletonInit() override;

private:
    void ScheduleTestNotifications();
    void OnPaused(bool isPaused);
};
