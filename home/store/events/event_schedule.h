#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/date_time.h"
#include "home/store/events/arena_reward_scaler.h"
#include "home/store/events/monetization_event_config_base.h"

namespace MonetizationEvents {

using EventConfig = std::shared_ptr<MonetizationEventConfigBase>;

struct DateRange {
    DateTime start, end;  // without its end
    bool Contains(DateTime now) const { return start <= now && now < end; }
};

// A holiday: an event on fixed days of the year, or of one year.
struct TimedEventEntry {
    EventConfig eventConfig;
    int startMonth = 1, startDay = 1, durationDays = 7;
    bool isYearly = true;
    int specificYear = 2026;

    static void Fields(auto& field) {
        using E = TimedEventEntry;
        field("startMonth", &E::startMonth)("startDay", &E::startDay)("durationDays", &E::durationDays);
        field("isYearly", &E::isYearly)("specificYear", &E::specificYear);
    }

    // The 29th of February is the 28th in other years.
    DateTime GetStartDateTime(int year, int hour) const;
    DateTime GetEndDateTime(int year, int hour) const;
    // The days it is on, when it is on now.
    std::optional<DateRange> GetActiveRange(DateTime now, int hour) const;
    bool IsActiveAt(DateTime now, int hour) const { return GetActiveRange(now, hour).has_value(); }
};

// The calendar of events: some that take turns from its first day on, and holidays that go before
// them.
struct MonetizationEventSchedulerConfig {
    DateTime scheduleStartDate{2026, 1, 19};
    int eventStartHourUTC = 6;                // at which all events change, by the events' clock
    std::vector<EventConfig> rotatingEvents;  // one that is none takes no time
    std::vector<TimedEventEntry> timedEvents;
    bool loopRotation = true;
    bool autoStartNextEvent = true;

    static void Fields(auto& field) {
        using C = MonetizationEventSchedulerConfig;
        field("scheduleStartDate", &C::scheduleStartDate)("eventStartHourUTC", &C::eventStartHourUTC);
        field("loopRotation", &C::loopRotation)("autoStartNextEvent", &C::autoStartNextEvent);
    }

    DateTime GetScheduleStartDateTime() const;
    int GetRotationCycleDays() const;
    // -1 when there is none.
    int GetRotatingEventIndex(const std::string& eventId) const;
    int GetNextRotationIndex(int currentIndex) const;
};

// The calendar of the game, from config/event_schedule. It names its events.
struct EventScheduleFile {
    std::shared_ptr<const MonetizationEventSchedulerConfig> schedule;
    ArenaRewardScaler::Config arenaRewardScaling;
};
EventScheduleFile LoadEventSchedule(const std::vector<EventConfig>& events);

// An event with its time.
struct ScheduleResult {
    EventConfig eventConfig;
    DateTime startTime, endTime;
    bool isTimedEvent = false;
    int rotationIndex = -1;  // none for holidays

    TimeSpan TimeRemaining(DateTime now) const { return std::max(endTime - now, TimeSpan()); }
};

// Tells from the calendar alone which event is on: the same one for all players.
class GlobalScheduleCalculator {
public:
    explicit GlobalScheduleCalculator(std::shared_ptr<const MonetizationEventSchedulerConfig> config)
        : config(std::move(config)) {}

    std::optional<ScheduleResult> CalculateActiveEvent(DateTime now) const;
    std::optional<ScheduleResult> FindActiveTimedEvent(DateTime now) const;
    std::optional<ScheduleResult> CalculateRotatingEvent(DateTime now) const;
    // So many events from then on, one after the other; at most 100.
    std::vector<ScheduleResult> GetSchedulePreview(DateTime startTime, int count) const;
    // Between the two, both excluded.
    std::optional<DateTime> FindNextTimedEventStartInRange(DateTime rangeStart, DateTime rangeEnd) const;

private:
    std::shared_ptr<const MonetizationEventSchedulerConfig> config;
};

}  // namespace MonetizationEvents
