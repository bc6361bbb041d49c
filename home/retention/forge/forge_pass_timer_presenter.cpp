#include "home/retention/forge/forge_pass_timer_presenter.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/i_resettable.h"

void ForgePassTimerPresenter::HandleTemporaryPassInfoAndSubscribe() {
    auto pass = ForgePassController::Instance();
    bool isCounting = pass && pass->IsForgePassActive() && pass->TemporaryForgePass();
    temporaryPassInfo->SetActive(isCounting);
    if (!isCounting) return;
    FormatTimeLeft(pass->GetTimeLeft());
    if (subscribedToTimeLeft) return;
    pass->OnPassActiveChanged.Add(this, &ForgePassTimerPresenter::ResetData);
    pass->OnTimeLeftTick.Add(this, &ForgePassTimerPresenter::FormatTimeLeft);
    subscribedToTimeLeft = true;
}

void ForgePassTimerPresenter::FormatTimeLeft(TimeSpan timeLeft) {
    if (!hasCachedLOC) {
        const auto words = [](const char* key) { return Quillon::Distribution::Localization::GetTranslation(key); };
        daysLoc = words("clock_days");
        hoursLoc = words("clock_hours");
        minutesLoc = words("clock_minutes");
        secondsLoc = words("clock_seconds");
        hasCachedLOC = true;
    }
    const TimeSpan& t = timeLeft;
    const auto two = [](int large, const std::string& largeUnit, int small, const std::string& smallUnit) {
        return Format("{0}{1} {2}{3}", large, largeUnit, small, smallUnit);
    };
    passExpiresField->SetText(t.Days() > 0    ? two(t.Days(), daysLoc, t.Hours(), hoursLoc)
                              : t.Hours() > 0 ? two(t.Hours(), hoursLoc, t.Minutes(), minutesLoc)
                                              : two(t.Minutes(), minutesLoc, t.Seconds(), secondsLoc));
}

void ForgePassTimerPresenter::Unsubscribe() {
    auto pass = ForgePassController::Instance();
    if (subscribedToTimeLeft && pass) {
        pass->OnPassActiveChanged.RemoveAllOf(this);
        pass->OnTimeLeftTick.RemoveAllOf(this);
    }
    subscribedToTimeLeft = false;
}

void ForgePassTimerPresenter::ResetData(bool) {
    Unsubscribe();
    if (auto screen = Get<IResettable>()) screen->ResetState();
}
