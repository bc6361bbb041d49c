#pragma once
#include <memory>
#include <string>

#include "core/known_things.h"
#include "engine/base/date_time.h"
#include "home/store/events/reward_icon_defaults_so.h"

namespace MonetizationEvents {

// What every event of the shop's calendar has: its names, its picture on the menu, its length.
struct MonetizationEventConfigBase {
    std::string eventId;  // unique; saves know it
    std::string displayNameKey, notificationMessageKey, notificationLargeIconName;
    std::string debugDisplayName = "Event";  // as long as there is no key
    std::string menuIcon;                    // a picture
    int durationDays = 7;
    int cooldownHours = 24, cooldownMinutes = 0;  // from its end on, when no calendar runs it
    int minWins = 0;                              // that a player needs
    std::string openJingle;                       // a sound effect for its window
    std::shared_ptr<const RewardIconDefaultsSO> rewardIconDefaults;

    virtual ~MonetizationEventConfigBase() = default;
    TimeSpan GetDuration() const { return TimeSpan::FromDays(durationDays); }
    TimeSpan GetCooldown() const { return TimeSpan::FromHours(cooldownHours) + TimeSpan::FromMinutes(cooldownMinutes); }

    static void Fields(auto& field) {
        using C = MonetizationEventConfigBase;
        field("eventId", &C::eventId, Known::New(Known::Event))("displayNameKey", &C::displayNameKey, Known::Text);
        field("notificationMessageKey", &C::notificationMessageKey, Known::Text);
        field("notificationLargeIconName", &C::notificationLargeIconName, Known::Reminder);
        field("debugDisplayName", &C::debugDisplayName)("menuIcon", &C::menuIcon, Known::Picture);
        field("durationDays", &C::durationDays);
        field("cooldownHours", &C::cooldownHours)("cooldownMinutes", &C::cooldownMinutes)("minWins", &C::minWins);
        field("openJingle", &C::openJingle, Known::Sound);
    }
};

}  // namespace MonetizationEvents
