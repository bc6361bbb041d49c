#pragma once
#include "core/mono_singleton.h"
#include "home/store/events/arena_reward_scaler.h"
#include "home/store/events/monetization_event_scheduler.h"

namespace MonetizationEvents {

// Runs the events of the calendar. In the menu it notices when one is over and starts the next
// one, as soon as the player has got far enough for events.
//
//     if (events->HasActiveEvent()) events->OpenActiveEventUI();
class MonetizationEventController : public MonoSingleton<MonetizationEventController> {
public:
    using Handler = MonetizationEventScheduler::Handler;
    using NextEvent = MonetizationEventScheduler::NextEvent;

    static constexpr float EVALUATION_INTERVAL = 1, EXPIRATION_CHECK_INTERVAL = 0.5f;  // seconds

    // config/event_schedule, unless set before.
    std::shared_ptr<const MonetizationEventSchedulerConfig> schedulerConfig;
    ArenaRewardScaler::Config arenaRewardScalingConfig;

    Event<> OnActiveEventChanged;
    Event<> OnEventUpdated;  // something about an event may have changed

    // The clock of all events. The hours of the calendar are hours of this clock, wherever the
    // player lives.
    static DateTime GetCurrentTime();
    static std::string FormatTimeSpan(TimeSpan span);  // "2d 5h", "3h 07m", and at last "4m 05s"

    // Each event once.
    void RegisterEvent(Handler event);
    // One that is on ends without a word, and the next one begins.
    void UnregisterEvent(const Handler& event);
    Handler GetEvent(const std::string& eventId) const { return scheduler.GetHandler(eventId); }
    bool IsEventRegistered(const std::string& eventId) const { return GetEvent(eventId) != nullptr; }
    Handler ActiveEvent() const { return activeEvent; }
    bool HasActiveEvent();
    void OpenActiveEventUI();
    void CloseActiveEventUI();
    bool IsEventOnCooldown(const std::string& eventId) const;

    // Of the event that is on by the calendar, also when the player is not that far.
    std::optional<DateTime> GetGlobalScheduleEndTime() const { return scheduler.GetCurrentEventEndTime(); }
    TimeSpan GetGlobalScheduleTimeRemaining() const { return scheduler.GetTimeRemaining(GetCurrentTime()); }
    // In words, for players; empty when nothing is on.
    std::string GetActiveEventRemainingTimeFormatted() const;
    std::optional<NextEvent> GetNextEvent() const { return scheduler.GetNextEvent(GetCurrentTime()); }
    int GetCalendarDaysUntilNextEventStartUTC() const {
        return scheduler.GetCalendarDaysUntilNextEventStartUTC(GetCurrentTime());
    }

    // Has the player opened this event since it began?
    bool HasSeenCurrentActivation();
    void MarkCurrentActivationAsSeen();
    DateTime GetLastSeenActivationTime() const { return DateTime(scheduler.saveData.lastSeenActivationTimeTicks); }

    // For developers.
    void ForceActivateEvent(const std::string& eventId);
    void DebugForceNextEvent();
    void SetDebugTimeOffset(TimeSpan offset);  // all events begin anew
    void ClearDebugTimeOffset() { SetDebugTimeOffset({}); }
    static TimeSpan GetDebugTimeOffset() { return *debugTimeOffset; }
    void DebugAddDays(int days) { SetDebugTimeOffset(*debugTimeOffset + TimeSpan::FromDays(days)); }
    void DebugResetAll();
    void DebugPrintStatus() const;

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void AutoCreateChainOfferWrappers();
    void EvaluateActiveEvent();
    void SetActiveEvent(Handler event);
    void ActivateEvent(const Handler& event);
    void CheckEventExpiration();
    void OnEventStateChanged();
    void ForgetActiveEvent();
    void Save() const;

    MonetizationEventScheduler scheduler;
    Handler activeEvent;
    bool isChangingEvent = false, initializationComplete = false;
    double nextEvaluationTime = 0, nextExpirationCheckTime = 0;
    static inline ClassState<TimeSpan> debugTimeOffset;
};

}  // namespace MonetizationEvents
