#include "home/store/events/event_schedule.h"

#include "core/known_things.h"
#include "engine/data/assets.h"

namespace MonetizationEvents {
namespace {

TimeSpan Days(int count) { return TimeSpan(count * TimeSpan::TicksPerDay); }

struct Holiday : TimedEventEntry {
    std::string event;
    static void Fields(auto& field) {
        TimedEventEntry::Fields(field);
        field("event", &Holiday::event, Known::Event);
    }
};

struct File : MonetizationEventSchedulerConfig {
    std::vector<std::string> rotation;
    std::vector<Holiday> holidays;
    ArenaRewardScalingConfigSO arenaRewardScaling;
    static void Fields(auto& field) {
        MonetizationEventSchedulerConfig::Fields(field);
        field("rotation", &File::rotation, Known::Event)("holidays", &File::holidays);
        field("arenaRewardScaling", &File::arenaRewardScaling);
    }
};

}  // namespace

EventScheduleFile LoadEventSchedule(const std::vector<EventConfig>& events) {
    const auto file = Assets<File>::Load("config/event_schedule");
    if (!file) return {};
    const auto find = [&](const std::string& id) -> EventConfig {
        const auto found = std::ranges::find_if(events, [&](const auto& event) { return event->eventId == id; });
        return found == events.end() ? nullptr : *found;
    };
    auto schedule = std::make_shared<MonetizationEventSchedulerConfig>(*file);
    for (const std::string& id : file->rotation) schedule->rotatingEvents.push_back(find(id));
    for (const Holiday& holiday : file->holidays)
        schedule->timedEvents.emplace_back(holiday).eventConfig = find(holiday.event);
    return {schedule, std::make_shared<ArenaRewardScalingConfigSO>(file->arenaRewardScaling)};
}

DateTime TimedEventEntry::GetStartDateTime(int year, int hour) const {
    year = std::clamp(year, 1, 9999);
    const int month = std::clamp(startMonth, 1, 12);
    return {year, month, std::clamp(startDay, 1, DateTime::DaysInMonth(year, month)), std::clamp(hour, 0, 23)};
}

DateTime TimedEventEntry::GetEndDateTime(int year, int hour) const {
    return GetStartDateTime(year, hour) + Days(durationDays);
}

std::optional<DateRange> TimedEventEntry::GetActiveRange(DateTime now, int hour) const {
    const int thisYear = isYearly ? now.Year() : specificYear;
    // What began late last year may still be on.
    for (int year : {thisYear, thisYear - 1}) {
        const DateRange range{GetStartDateTime(year, hour), GetEndDateTime(year, hour)};
        if (range.Contains(now)) return range;
        if (!isYearly) break;
    }
    return {};
}

DateTime MonetizationEventSchedulerConfig::GetScheduleStartDateTime() const {
    return scheduleStartDate.Date() + TimeSpan::FromHours(eventStartHourUTC);
}

int MonetizationEventSchedulerConfig::GetRotationCycleDays() const {
    int days = 0;
    for (const auto& event : rotatingEvents)
        if (event) days += event->durationDays;
    return days;
}

int MonetizationEventSchedulerConfig::GetRotatingEventIndex(const std::string& eventId) const {
    const auto found =
        std::ranges::find_if(rotatingEvents, [&](const auto& event) { return event && event->eventId == eventId; });
    return found == rotatingEvents.end() ? -1 : int(found - rotatingEvents.begin());
}

int MonetizationEventSchedulerConfig::GetNextRotationIndex(int currentIndex) const {
    if (rotatingEvents.empty()) return -1;
    if (currentIndex + 1 < int(rotatingEvents.size())) return currentIndex + 1;
    return loopRotation ? 0 : -1;
}

std::optional<ScheduleResult> GlobalScheduleCalculator::CalculateActiveEvent(DateTime now) const {
    if (!config) return {};
    auto holiday = FindActiveTimedEvent(now);
    return holiday ? holiday : CalculateRotatingEvent(now);
}

std::optional<ScheduleResult> GlobalScheduleCalculator::FindActiveTimedEvent(DateTime now) const {
    for (const TimedEventEntry& entry : config->timedEvents)
        if (entry.eventConfig)
            if (const auto range = entry.GetActiveRange(now, config->eventStartHourUTC))
                return ScheduleResult{entry.eventConfig, range->start, range->end, true};
    return {};
}

std::optional<ScheduleResult> GlobalScheduleCalculator::CalculateRotatingEvent(DateTime now) const {
    const DateTime first = config->GetScheduleStartDateTime();
    const TimeSpan cycle = Days(config->GetRotationCycleDays());
    if (now < first || cycle <= TimeSpan()) return {};
    const int64_t round = (now - first).Ticks() / cycle.Ticks();
    if (round > 0 && !config->loopRotation) return {};

    DateTime start = first + TimeSpan(round * cycle.Ticks());
    for (size_t i = 0; i < config->rotatingEvents.size(); ++i) {
        const EventConfig& event = config->rotatingEvents[i];
        if (!event) continue;
        const DateTime end = start + event->GetDuration();
        if (start <= now && now < end) {
            // A holiday cuts it short.
            const auto holiday = FindNextTimedEventStartInRange(std::max(start, now), end);
            return ScheduleResult{event, start, holiday.value_or(end), false, int(i)};
        }
        start = end;
    }
    return {};
}

std::vector<ScheduleResult> GlobalScheduleCalculator::GetSchedulePreview(DateTime startTime, int count) const {
    constexpr int most = 100;
    std::vector<ScheduleResult> events;
    auto next = CalculateActiveEvent(startTime);
    for (int i = std::min(count, most); i > 0 && next; --i) {
        events.push_back(*next);
        next = CalculateActiveEvent(next->endTime + TimeSpan::FromSeconds(1));
    }
    return events;
}

std::optional<DateTime> GlobalScheduleCalculator::FindNextTimedEventStartInRange(DateTime rangeStart,
                                                                                 DateTime rangeEnd) const {
    std::optional<DateTime> next;
    for (const TimedEventEntry& entry : config->timedEvents) {
        if (!entry.eventConfig) continue;
        for (int year = rangeStart.Year(); year <= rangeEnd.Year(); ++year) {
            if (!entry.isYearly && year != entry.specificYear) continue;
            const DateTime start = entry.GetStartDateTime(year, config->eventStartHourUTC);
            if (rangeStart < start && start < rangeEnd && (!next || start < *next)) next = start;
        }
    }
    return next;
}

}  // namespace MonetizationEvents
