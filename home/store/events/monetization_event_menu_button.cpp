#include "home/store/events/monetization_event_menu_button.h"

#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/store/events/monetization_event_controller.h"

namespace MonetizationEvents {

void MonetizationEventMenuButton::OnStarted() {
    if (auto events = MonetizationEventController::Instance()) {
        events->OnActiveEventChanged.Add(this, &MonetizationEventMenuButton::RefreshState);
        events->OnEventUpdated.Add(this, &MonetizationEventMenuButton::UpdateCountdown);
    }
    RefreshState();
}

void MonetizationEventMenuButton::OnEnabled() {
    if (currentEvent) RefreshState();
}

void MonetizationEventMenuButton::RefreshState() {
    auto events = MonetizationEventController::Instance();
    currentEvent = events && events->HasActiveEvent() ? events->ActiveEvent() : nullptr;
    buttonContainer->SetActive(currentEvent != nullptr);
    if (!currentEvent) return;
    const auto icon = currentEvent->MenuIcon();
    iconImage->Object()->SetActive(icon != nullptr);
    if (icon) iconImage->SetSprite(icon);
    notificationDot->SetActive(!events->HasSeenCurrentActivation());
    UpdateCountdown();
}

void MonetizationEventMenuButton::UpdateCountdown() {
    const TimeSpan left = currentEvent && currentEvent->IsActive() ? currentEvent->RemainingTime() : TimeSpan();
    const bool isShown = left > TimeSpan() && (!hideTimerAtEnd || left.TotalSeconds() > hideTimerThresholdSeconds);
    timerText->Object()->SetActive(isShown);
    if (isShown) timerText->SetText(MonetizationEventController::FormatTimeSpan(left));
}

void MonetizationEventMenuButton::OnFrame() {
    if (!currentEvent) return;
    UpdateCountdown();
    auto events = MonetizationEventController::Instance();
    if (!currentEvent || !currentEvent->IsUIOpen() || events->HasSeenCurrentActivation()) return;
    events->MarkCurrentActivationAsSeen();
    notificationDot->SetActive(false);
}

void MonetizationEventMenuButton::OnClicked() {
    auto events = MonetizationEventController::Instance();
    if (events && events->HasActiveEvent()) events->OpenActiveEventUI();
}

}  // namespace MonetizationEvents
