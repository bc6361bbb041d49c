#include "home/retention/forge/forge_pass_timer_presenter.h"

#include "engine/ui/label.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/i_resettable.h"
#include "ui/format_number.h"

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
    const char* form = timeLeft.Days() > 0 ? "d h" : timeLeft.Hours() > 0 ? "h m" : "m s";
    passExpiresField->SetText(FormatNumber::TimeLeft(timeLeft, form));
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
