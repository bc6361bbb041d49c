// What developers do with events.
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/events/monetization_event_controller.h"

namespace MonetizationEvents {
namespace {

void Tell(const std::string& text) { Log::Info("[MonetizationEvent] " + text); }
void Warn(const std::string& text) { Log::Warning("[MonetizationEvent] " + text); }

std::string NameOf(const MonetizationEventController::Handler& event) { return event ? event->EventId() : "None"; }

}  // namespace

void MonetizationEventController::ForceActivateEvent(const std::string& eventId) {
    const Handler event = GetEvent(eventId);
    if (!event) return Warn("Cannot force activate - event not found: " + eventId);
    scheduler.SetDebugOverride(eventId, GetCurrentTime() + event->GetConfig().GetDuration());
    if (auto chains = ChainOfferController::Instance()) chains->ClearCooldown(eventId);
    SetActiveEvent(event);
}

void MonetizationEventController::DebugForceNextEvent() {
    if (!schedulerConfig || schedulerConfig->rotatingEvents.empty()) return Warn("No rotating events configured.");
    int current = activeEvent ? schedulerConfig->GetRotatingEventIndex(activeEvent->EventId()) : -1;
    if (current < 0) current = scheduler.saveData.currentRotationIndex;
    const int next = schedulerConfig->GetNextRotationIndex(current);
    if (next < 0) return Warn("No next event available (rotation ended and loop is disabled).");
    const EventConfig event = schedulerConfig->rotatingEvents[size_t(next)];
    if (!event) return;
    scheduler.saveData.currentRotationIndex = next;
    ForceActivateEvent(event->eventId);
}

// Without a word to anybody.
void MonetizationEventController::ForgetActiveEvent() {
    isChangingEvent = true;
    if (const Handler event = std::exchange(activeEvent, nullptr)) event->Deactivate(false);
    isChangingEvent = false;
    scheduler.ClearDebugOverride();
}

void MonetizationEventController::SetDebugTimeOffset(TimeSpan offset) {
    *debugTimeOffset = offset;
    scheduler.saveData.lastActivationTimeTicks = 0;  // it may lie ahead now
    ForgetActiveEvent();
    if (auto chains = ChainOfferController::Instance()) chains->DebugResetSaveData();
    EvaluateActiveEvent();
}

void MonetizationEventController::DebugResetAll() {
    Tell("Resetting all monetization event data...");
    *debugTimeOffset = {};
    Tell("Cleared debug time offset");
    if (activeEvent) Tell("Deactivating active event: " + NameOf(activeEvent));
    ForgetActiveEvent();
    scheduler.saveData = {};
    Save();
    if (auto chains = ChainOfferController::Instance()) {
        chains->DebugResetSaveData();
        Tell("Reset ChainOfferController save data");
    }
    Tell("Re-evaluating active event...");
    EvaluateActiveEvent();
    Tell("Reset complete. Active Event: " + NameOf(activeEvent));
}

void MonetizationEventController::DebugPrintStatus() const {
    const auto stateOf = [](const Handler& event) {
        constexpr const char* names[] = {"Inactive", "Active", "Completed", "Expired"};
        return std::string(event ? names[size_t(event->GetState())] : "N/A");
    };
    Tell("=== Monetization Event Controller Status ===");
    Tell("Active Event: " + NameOf(activeEvent));
    Tell("Active Event State: " + stateOf(activeEvent));
    Tell(Format("Registered Events: {0}", scheduler.handlers.size()));
    for (const Handler& event : scheduler.handlers)
        Tell(Format("  - {0}: {1}{2}{3}", event->EventId(), stateOf(event),
                    IsEventOnCooldown(event->EventId()) ? " [ON COOLDOWN]" : "",
                    event->CanActivate() ? " [CAN ACTIVATE]" : " [CANNOT ACTIVATE]"));
    Tell(Format("Current Rotation Index: {0}", scheduler.saveData.currentRotationIndex));
    Tell(Format("Global Cooldown Active: {0}", scheduler.IsInGlobalCooldown(GetCurrentTime())));
    Tell(Format("Days that were passed by cheating: {0:0.#}", GetDebugTimeOffset().TotalDays()));
    Tell(Format("Days until the next event: {0}", GetCalendarDaysUntilNextEventStartUTC()));
    Tell(Format("Rewards grow by: {0:0.##}, gems by {1:0.##}", ArenaRewardScaler::GetCurrentMultiplier(false),
                ArenaRewardScaler::GetCurrentMultiplier(true)));
    if (auto chain = ChainOfferController::Instance(); chain && chain->GetMaxEventTokens() > 0)
        Tell(Format("{0}: {1} of {2}", chain->GetActiveConfig()->tokenName, chain->GetEventTokens(),
                    chain->GetMaxEventTokens()));
    constexpr int nextEvents = 8;
    for (const ScheduleResult& next : scheduler.GetSchedulePreview(GetCurrentTime(), nextEvents))
        Tell(Format("From {0} to {1}: {2}", next.startTime.Text("yyyy-MM-dd HH:mm"),
                    next.endTime.Text("yyyy-MM-dd HH:mm"), next.eventConfig->eventId));
}

}  // namespace MonetizationEvents
