#include "home/store/events/monetization_event_scheduler.h"

namespace MonetizationEvents {

void MonetizationEventSchedulerSaveData::SetEventCooldown(const std::string& eventId, DateTime end) {
    auto found = std::ranges::find(eventCooldowns, eventId, &MonetizationEventCooldown::eventId);
    if (found == eventCooldowns.end()) found = eventCooldowns.insert(found, {eventId});
    found->cooldownEndTicks = end.Ticks();
}

void MonetizationEventSchedulerSaveData::ClearEventCooldown(const std::string& eventId) {
    std::erase_if(eventCooldowns, [&](const auto& cooldown) { return cooldown.eventId == eventId; });
}

MonetizationEventScheduler::Handler MonetizationEventScheduler::GetHandler(const std::string& eventId) const {
    const auto found = std::ranges::find_if(handlers, [&](const auto& event) { return event->EventId() == eventId; });
    return found == handlers.end() ? nullptr : *found;
}

DateTime MonetizationEventScheduler::InCalendar(DateTime now) const {
    const DateTime begun(saveData.lastActivationTimeTicks);
    return begun > now && begun - now < TimeSpan::FromDays(1) ? begun : now;
}

MonetizationEventScheduler::Handler MonetizationEventScheduler::DetermineActiveEvent(DateTime now) {
    if (now >= forced.end) ClearDebugOverride();
    if (auto handler = GetHandler(forced.eventId)) return handler;
    if (!config || !config->autoStartNextEvent) return nullptr;
    current = GlobalScheduleCalculator(config).CalculateActiveEvent(InCalendar(now));
    auto handler = current ? GetHandler(current->eventConfig->eventId) : nullptr;
    return handler && handler->CanActivate() ? handler : nullptr;
}

EventConfig MonetizationEventScheduler::GetEventConfig(const std::string& eventId) const {
    if (!config || eventId.empty()) return nullptr;
    if (const int index = config->GetRotatingEventIndex(eventId); index >= 0)
        return config->rotatingEvents[size_t(index)];
    for (const TimedEventEntry& holiday : config->timedEvents)
        if (holiday.eventConfig && holiday.eventConfig->eventId == eventId) return holiday.eventConfig;
    return nullptr;
}

std::optional<DateTime> MonetizationEventScheduler::GetCurrentEventStartTime() const {
    return current ? std::optional(current->startTime) : std::nullopt;
}

std::optional<DateTime> MonetizationEventScheduler::GetCurrentEventEndTime() const {
    if (HasDebugOverride()) return forced.end;
    return current ? std::optional(current->endTime) : std::nullopt;
}

TimeSpan MonetizationEventScheduler::GetTimeRemaining(DateTime now) const {
    if (HasDebugOverride()) return std::max(forced.end - now, TimeSpan());
    return current ? current->TimeRemaining(now) : TimeSpan();
}

// The end of the event that is on, or the first day of the calendar.
DateTime MonetizationEventScheduler::NextStart(DateTime now) const {
    if (HasDebugOverride()) return forced.end;
    if (!config) return now;
    const auto event = GlobalScheduleCalculator(config).CalculateActiveEvent(InCalendar(now));
    return event ? event->endTime : config->GetScheduleStartDateTime();
}

int MonetizationEventScheduler::GetCalendarDaysUntilNextEventStartUTC(DateTime now) const {
    return std::max((NextStart(now).Date() - now.Date()).Days(), 0);
}

std::optional<MonetizationEventScheduler::NextEvent> MonetizationEventScheduler::GetNextEvent(DateTime now) const {
    const DateTime start = NextStart(now);
    // A rotation that is over does not come again.
    if (start <= now) return {};
    const auto next = GlobalScheduleCalculator(config).CalculateActiveEvent(start + TimeSpan::FromSeconds(1));
    if (!next) return {};
    return NextEvent{GetCalendarDaysUntilNextEventStartUTC(now), next->eventConfig};
}

bool MonetizationEventScheduler::IsEventOnCooldown(const std::string& eventId, DateTime now) const {
    const auto found = std::ranges::find(saveData.eventCooldowns, eventId, &MonetizationEventCooldown::eventId);
    return found != saveData.eventCooldowns.end() && found->IsOnCooldown(now);
}

void MonetizationEventScheduler::OnEventActivated(const std::string& eventId, DateTime now) {
    saveData.activeEventId = eventId;
    saveData.lastActivationTimeTicks = std::max(now, GetCurrentEventStartTime().value_or(now)).Ticks();
}

void MonetizationEventScheduler::OnEventDeactivated(const std::string& eventId) {
    saveData.activeEventId.clear();
    if (forced.eventId == eventId) ClearDebugOverride();
}

bool MonetizationEventScheduler::IsNewActivation(const std::string& eventId) const {
    if (saveData.activeEventId != eventId) return true;
    const auto start = GetCurrentEventStartTime();
    return start && start->Ticks() > saveData.lastActivationTimeTicks;
}

}  // namespace MonetizationEvents
