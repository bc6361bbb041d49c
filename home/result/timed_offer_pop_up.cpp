#include "home/result/timed_offer_pop_up.h"

#include "core/save/save_controller.h"
#include "engine/ui/label.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/pop_up.h"

using Mistvale::NetworkDateTime;

namespace {

constexpr const char* startKey = "DateLossOfferShown";
constexpr const char* endKey = "LossOfferCooldownStartUtc";

DateTime LoadStart() { return SaveController::Instance()->Load<DateTime>(startKey, false); }
void ForgetStart() { SaveController::Instance()->Save(startKey, false, DateTime()); }

}  // namespace

void TimedOfferPopUp::OnStarted() {
    firstShowMsgTimeStamp = LoadStart();
    isActive = !firstShowMsgTimeStamp.IsNone() && TimeLeft() > TimeSpan();
    if (!isActive) ForgetStart();
    lossOfferButton->SetActive(isActive);
}

TimeSpan TimedOfferPopUp::TimeLeft() const {
    return firstShowMsgTimeStamp + TimeSpan::FromHours(offerDurationHours) - NetworkDateTime::Now();
}

void TimedOfferPopUp::OnFrame() {
    if (!isActive) return;
    const TimeSpan left = TimeLeft();
    const int seconds = int(left.TotalSeconds());
    if (seconds == std::exchange(shownSeconds, seconds) && left >= TimeSpan()) return;
    if (LoadStart().IsNone()) return End();  // it was bought
    if (left < TimeSpan()) {
        ForgetStart();
        SaveController::Instance()->Save(endKey, false, NetworkDateTime::Now());
        return End();
    }
    const auto text = FormatNumber::TimeLeft(left, "hh mm");
    buttonTimerText->SetText(text);
    popUpTimerText->SetText(text);
}

void TimedOfferPopUp::End() {
    isActive = false;
    lossOfferPopUp->Close();
    lossOfferButton->SetActive(false);
}
