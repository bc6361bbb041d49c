#include "home/store/offers/rv_button.h"

#include "core/localization/localization.h"
#include "core/tes_log.h"
#include "engine/base/format.h"
#include "engine/motion/tween.h"
#include "engine/object/show.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "home/retention/quests/quests_progress_listener.h"
#include "home/store/iap/store_controller.h"
#include "player/videos/rewarded_ad_controller.h"
#include "sdk/ads/iaa.h"
#include "ui/panel.h"
#include "ui/vibrations_controller.h"

using Quillon::Distribution::Localization;

namespace {

int WatchedToday(const std::string& id) {
    auto counts = RewardedAdController::Instance();
    return counts ? counts->GetWatchedRVCnt(id) : 0;
}

}  // namespace

void RVButton::OnStarted() {
    if (auto buttons = RVButtonsController::Instance()) {
        buttons->UpdateNoRvBought.Add(this, &RVButton::RefreshNoRVState);
        buttons->ResetRvCount.Add(this, &RVButton::SetDataRVCount);
    }
    if (watchAdButton) watchAdButton->onClickNow.Add(this, &RVButton::OnClick);
    RefreshNoRVState();
    SetDataRVCount();
    if (isAlwaysAvailable) ::Show(topHolder, false);
    if (hideDisplayIfNotAvailable && DailyLimitReached()) ::Show(counterDisplayObject, false);
}

void RVButton::Unsubscribe() {
    auto buttons = RVButtonsController::Instance();
    if (!buttons) return;
    buttons->UpdateNoRvBought.RemoveAllOf(this);
    buttons->ResetRvCount.RemoveAllOf(this);
}

bool RVButton::IsDailyRewardAvailable() const { return WatchedToday(ID) < dailyLimit; }

void RVButton::RefreshNoRVState() {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    isNoRVActive = store && store->NoRVOwned();
    ::Show(replaceUIIfNoRV, isNoRVActive);
    SetAdAvailable(true);
}

// Who needn't watch needs no video.
void RVButton::SetAdAvailable(bool adAvailable) {
    isReady = adAvailable || isNoRVActive;
    for (const auto& part : {adAvailableLoading, spinner, adNotAvailableParent}) ::Show(part, !isReady);
    ::Show(adAvailableLoaded, isReady);
    ::Show(watchIcon, isReady && !isNoRVActive);
    ShowOffer();
}

void RVButton::ShowOffer() {
    const bool isOn = isReady && IsOffered();
    if (watchAdButton) watchAdButton->isInteractable = isOn;
    ::Show(shineEffect, isOn);
    if (shouldHideAvailableParent) ::Show(adAvailableParent, IsDailyRewardAvailable());
}

void RVButton::SetDataRVCount() {
    const int left = std::max(dailyLimit - WatchedToday(ID), 0);
    if (limitText)
        limitText->SetText(IsOffered() ? Format("{0} {1}", Localization::GetTranslation("rvBtn_leftToday"), left)
                                       : Localization::GetTranslation("rvBtn_limitReached"));
    ShowOffer();
    if (!IsOffered()) onRVLimitReached();
}

void RVButton::OnClick() {
    if (!Object()->IsActiveInHierarchy() || (watchAdButton && !watchAdButton->isInteractable)) return;
    if (isNoRVActive) return OnRVWatched(true);
    // The button may be gone when the video ends.
    const Ref<RVButton> self(this);
    Mistvale::IAA::IAA::ShowRewardedVideoAd(
        [self](bool isWatched) {
            // Nobody has read yet what comes up under the finger with the film's end: the purse waits.
            UIPanel::Panel::onAnyOpenedOrClosed();
            if (self) self->OnRVWatched(isWatched);
        },
        [self](int errorCode) {
            if (!self) return;
            TesLog::LogWarning(Format("广告播放失败：{0}", errorCode), *self);
            self->onRVFailWatch();
        },
        rvEvent);
}

void RVButton::OnRVWatched(bool success) {
    if (!success) return onRVFailWatch();
    // Whatever the reward does to the screen, the video was watched.
    const Ref<RVButton> self(this);
    QuestsProgressListener::RVWatch();
    if (shouldIncreaseCount) IncreaseCounter();
    VibrationsController::VibrateVictory();
    onRVSuccessWatch();
    if (!self) return;
    if (hideAfterClick || hideAfterClickTemporarily) Hide();
    if (!hideAfterClick && hideAfterClickTemporarily) Tweens::Call(this, 1, [this] { Show(); });
}

void RVButton::IncreaseCounter() {
    if (auto counts = RewardedAdController::Instance()) counts->IncreaseCounter(ID);
    SetDataRVCount();
}

void RVButton::SetShown(bool isShown) {
    if (watchAdButton) watchAdButton->Object()->SetActive(isShown);
}
