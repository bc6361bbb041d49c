#pragma once
#include "home/store/events/event_schedule.h"
#include "home/store/events/i_monetization_event.h"

namespace MonetizationEvents {

// When an event may come again. No event asks for that yet.
struct MonetizationEventCooldown {
    std::string eventId;
    int64_t cooldownEndTicks = 0;

    std::string CooldownEnd() const { return DateTime(cooldownEndTicks).ToIso() + "Z"; }
    bool IsOnCooldown(DateTime now) const { return now.Ticks() < cooldownEndTicks; }
    TimeSpan GetRemainingCooldown(DateTime now) const { return std::max(DateTime(cooldownEndTicks) - now, TimeSpan()); }

    static void Fields(auto& field) {
        using C = MonetizationEventCooldown;
        field("eventId", &C::eventId)("cooldownEndTicks", &C::cooldownEndTicks)("CooldownEnd", &C::CooldownEnd);
    }
};

// What the save document keeps of the calendar: which event was started when, and whether the
// player has had a look at it.
struct MonetizationEventSchedulerSaveData {
    std::string activeEventId;
    int currentRotationIndex = 0;  // set by developers
    int64_t lastActivationTimeTicks = 0, globalCooldownEndTicks = 0;
    std::vector<MonetizationEventCooldown> eventCooldowns;
    int64_t lastSeenActivationTimeTicks = 0;

    // That event stays away until then, or may come again.
    void SetEventCooldown(const std::string& eventId, DateTime end);
    void ClearEventCooldown(const std::string& eventId);

    std::string LastActivationTime() const { return DateTime(lastActivationTimeTicks).ToIso() + "Z"; }
    std::string GlobalCooldownEnd() const { return DateTime(globalCooldownEndTicks).ToIso() + "Z"; }
    std::string LastSeenActivationTime() const { return DateTime(lastSeenActivationTimeTicks).ToIso() + "Z"; }

    static void Fields(auto& field) {
        using D = MonetizationEventSchedulerSaveData;
        field("activeEventId", &D::activeEventId)("currentRotationIndex", &D::currentRotationIndex);
        field("lastActivationTimeTicks", &D::lastActivationTimeTicks);
        field("globalCooldownEndTicks", &D::globalCooldownEndTicks)("eventCooldowns", &D::eventCooldowns);
        field("lastSeenActivationTimeTicks", &D::lastSeenActivationTimeTicks);
        field("lastActivationTime", &D::LastActivationTime)("globalCooldownEnd", &D::GlobalCooldownEnd);
        field("lastSeenActivationTime", &D::LastSeenActivationTime);
    }
};

// Chooses the event that should be on: the one of the calendar, or the one a developer forces.
class MonetizationEventScheduler {
public:
    using Handler = std::shared_ptr<IMonetizationEvent>;
    struct NextEvent {
        int calendarDaysUntilStart = 0;
        EventConfig config;
    };

    std::shared_ptr<const MonetizationEventSchedulerConfig> config;
    MonetizationEventSchedulerSaveData saveData;
    std::vector<Handler> handlers;  // one for each event, in the order in which they came

    // None when there is no such event.
    Handler GetHandler(const std::string& eventId) const;
    EventConfig GetEventConfig(const std::string& eventId) const;  // as the calendar has it
    // None when there is nothing on, or the player is not that far yet.
    Handler DetermineActiveEvent(DateTime now);

    // Of the event that was determined last, also when the player is not that far.
    std::optional<DateTime> GetCurrentEventStartTime() const;
    std::optional<DateTime> GetCurrentEventEndTime() const;
    TimeSpan GetTimeRemaining(DateTime now) const;
    // Midnights until the next event begins, and which one that is.
    int GetCalendarDaysUntilNextEventStartUTC(DateTime now) const;
    std::optional<NextEvent> GetNextEvent(DateTime now) const;
    std::vector<ScheduleResult> GetSchedulePreview(DateTime now, int count) const {
        return GlobalScheduleCalculator(config).GetSchedulePreview(now, count);
    }
    bool IsInGlobalCooldown(DateTime now) const { return now.Ticks() < saveData.globalCooldownEndTicks; }
    bool IsEventOnCooldown(const std::string& eventId, DateTime now) const;

    void OnEventActivated(const std::string& eventId, DateTime now);
    void OnEventDeactivated(const std::string& eventId);
    // Did it come since the last activation? A restart of the game goes on with the same one.
    bool IsNewActivation(const std::string& eventId) const;

    void SetDebugOverride(const std::string& eventId, DateTime end) { forced = {eventId, end}; }
    void ClearDebugOverride() { forced = {}; }
    bool HasDebugOverride() const { return !forced.eventId.empty(); }

private:
    struct Forced {
        std::string eventId;
        DateTime end;
    };
    // Whoever flies west stays in the event that has begun: the last one doesn't come back for some hours.
    DateTime InCalendar(DateTime now) const;
    DateTime NextStart(DateTime now) const;

    Forced forced;  // no name: none
    std::optional<ScheduleResult> current;
};

}  // namespace MonetizationEvents
