#include "home/store/events/monetization_event_controller.h"

#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "engine/object/time.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_event_wrapper.h"
#include "player/career/game_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"

namespace MonetizationEvents {
namespace {

constexpr const char* saveKey = "MonetizationEventScheduler";

void Warn(const std::string& text) { Log::Warning("[MonetizationEvent] " + text); }

}  // namespace

DateTime MonetizationEventController::GetCurrentTime() { return Mistvale::NetworkDateTime::Now() + *debugTimeOffset; }

std::string MonetizationEventController::FormatTimeSpan(TimeSpan span) {
    const bool isEnding = span > TimeSpan() && span.TotalMinutes() < 5;
    return FormatNumber::TimeLeft(span, isEnding ? "m ss" : span.Days() > 0 ? "d h" : "h mm");
}

void MonetizationEventController::OnInitialized() {
    auto save = SaveController::Instance();
    const bool isFirstStart = !save->Exists(saveKey);
    scheduler.saveData = save->Load<MonetizationEventSchedulerSaveData>(saveKey, false);
    if (isFirstStart) Save();

    if (auto chains = ChainOfferController::Instance(); chains && !schedulerConfig) {
        auto file = LoadEventSchedule({chains->availableConfigs.begin(), chains->availableConfigs.end()});
        schedulerConfig = file.schedule;
        if (!arenaRewardScalingConfig) arenaRewardScalingConfig = file.arenaRewardScaling;
    }
    if (arenaRewardScalingConfig) ArenaRewardScaler::Initialize(arenaRewardScalingConfig);
    scheduler.config = schedulerConfig;
    AutoCreateChainOfferWrappers();
    initializationComplete = true;
    EvaluateActiveEvent();
}

void MonetizationEventController::AutoCreateChainOfferWrappers() {
    if (!schedulerConfig) return;
    if (!ChainOfferController::Instance())
        return Warn("ChainOfferController not found. Chain offer events will not be auto-registered.");
    auto events = schedulerConfig->rotatingEvents;
    for (const TimedEventEntry& entry : schedulerConfig->timedEvents) events.push_back(entry.eventConfig);
    for (const EventConfig& event : events)
        if (auto chain = std::dynamic_pointer_cast<ChainOffer::ChainOfferConfigSO>(event))
            if (!IsEventRegistered(chain->eventId))
                RegisterEvent(std::make_shared<ChainOffer::ChainOfferEventWrapper>(chain));
}

void MonetizationEventController::RegisterEvent(Handler event) {
    if (!event || event->EventId().empty()) return;
    if (const auto same = GetEvent(event->EventId())) {
        if (same == event) return;
        return Warn(Format("EventId '{0}' is already registered by '{1}'. Skipping registration of '{2}'.",
                           event->EventId(), TypeName(typeid(*same)), TypeName(typeid(*event))));
    }
    event->OnStateChanged.Add(this, &MonetizationEventController::OnEventStateChanged);
    scheduler.handlers.push_back(std::move(event));
    if (initializationComplete && !activeEvent) EvaluateActiveEvent();
}

void MonetizationEventController::UnregisterEvent(const Handler& event) {
    if (!event || !std::erase(scheduler.handlers, event)) return;
    event->OnStateChanged.Remove(this, &MonetizationEventController::OnEventStateChanged);
    if (event != activeEvent) return;
    activeEvent = nullptr;
    EvaluateActiveEvent();
}

void MonetizationEventController::EvaluateActiveEvent() {
    const Handler next = scheduler.DetermineActiveEvent(GetCurrentTime());
    if (next != activeEvent)
        SetActiveEvent(next);
    else if (next)
        ActivateEvent(next);
}

void MonetizationEventController::SetActiveEvent(Handler event) {
    const Handler former = std::exchange(activeEvent, event);
    // Both events tell of their changes meanwhile. That is no end of the new one.
    isChangingEvent = true;
    if (former && former != event) former->Deactivate(false);
    if (event) ActivateEvent(event);
    isChangingEvent = false;
    if (former != event) OnActiveEventChanged();
}

void MonetizationEventController::ActivateEvent(const Handler& event) {
    if (event->IsActive() || !event->CanActivate()) return;
    const bool isNew = scheduler.IsNewActivation(event->EventId());
    const DateTime now = GetCurrentTime();
    try {
        event->Activate();
    } catch (const std::exception& error) {
        return Warn("Failed to activate event " + event->EventId() + ": " + error.what());
    }
    if (!isNew) return;
    scheduler.OnEventActivated(event->EventId(), now);
    Save();
}

void MonetizationEventController::OnEventStateChanged() {
    OnEventUpdated();
    if (!isChangingEvent) CheckEventExpiration();
}

void MonetizationEventController::CheckEventExpiration() {
    const Handler event = activeEvent;
    // Asking an event whether it is over may end it, and that brings us here again.
    if (!event || event->IsActive() || event != activeEvent) return;
    // What is on show is not to be had any more.
    CloseActiveEventUI();
    scheduler.OnEventDeactivated(event->EventId());
    activeEvent = nullptr;
    Save();
    EvaluateActiveEvent();
    if (!activeEvent) OnActiveEventChanged();
}

void MonetizationEventController::OnFrame() {
    auto game = GameController::Instance();
    if (!game || game->gameSection != GameSection::mainMenu) return;
    if (activeEvent) {
        if (Time::Now() < nextExpirationCheckTime) return;
        nextExpirationCheckTime = Time::Now() + EXPIRATION_CHECK_INTERVAL;
        CheckEventExpiration();
    } else if (Time::Now() >= nextEvaluationTime) {
        nextEvaluationTime = Time::Now() + EVALUATION_INTERVAL;
        EvaluateActiveEvent();
    }
}

void MonetizationEventController::OpenActiveEventUI() {
    if (!activeEvent) return Warn("No active event to open UI for.");
    activeEvent->OpenUI();
}

void MonetizationEventController::CloseActiveEventUI() {
    if (activeEvent) activeEvent->CloseUI();
}

std::string MonetizationEventController::GetActiveEventRemainingTimeFormatted() const {
    return activeEvent ? FormatTimeSpan(GetGlobalScheduleTimeRemaining()) : "";
}

bool MonetizationEventController::IsEventOnCooldown(const std::string& eventId) const {
    return scheduler.IsEventOnCooldown(eventId, GetCurrentTime());
}

bool MonetizationEventController::HasActiveEvent() {
    // One that is over makes room for the next.
    CheckEventExpiration();
    return activeEvent && activeEvent->IsActive();
}

bool MonetizationEventController::HasSeenCurrentActivation() {
    const auto& seen = scheduler.saveData;
    return !HasActiveEvent() || seen.lastSeenActivationTimeTicks >= seen.lastActivationTimeTicks;
}

void MonetizationEventController::MarkCurrentActivationAsSeen() {
    scheduler.saveData.lastSeenActivationTimeTicks = scheduler.saveData.lastActivationTimeTicks;
    Save();
}

void MonetizationEventController::Save() const { SaveController::Instance()->Save(saveKey, false, scheduler.saveData); }

}  // namespace MonetizationEvents
