#include "home/shell/share_popup_panel.h"

#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "engine/base/device_clock.h"
#include "engine/ui/label.h"
#include "home/progression/cashier.h"
#include "sdk/mv.h"

using Mistvale::MV;
using Quillon::Distribution::Localization;

namespace {

constexpr const char *stateKey = "SharePopup_ShareState", *dateKey = "SharePopup_ShareDate";
constexpr const char* shareLabel = "分享有礼";

void Toast(const char* words) { MV::Platform().ShowToast(Localization::GetTranslation(words)); }

}  // namespace

void SharePopupPanel::OnEnabled() {
    OnDemandPopUp::OnEnabled();
    LoadState();
    ShowState();
}

// A new day brings a new present.
void SharePopupPanel::LoadState() {
    auto save = SaveController::Instance();
    const std::string today = DeviceClock::Now().Text("yyyy-MM-dd");
    if (save->Load<std::string>(dateKey, false) != today) {
        save->Save(dateKey, false, today);
        SetState(ShareState::NotShared);
    }
    currentState = save->Load<ShareState>(stateKey, false);
}

void SharePopupPanel::SetState(ShareState state) {
    currentState = state;
    SaveController::Instance()->Save(stateKey, false, state);
}

void SharePopupPanel::ShowState() {
    static constexpr const char* captions[] = {"立即分享", "立即领取", "已领取"};
    GoText->SetText(Localization::GetTranslation(captions[size_t(currentState)]));
    GoButton->isInteractable = currentState != ShareState::Claimed;
}

void SharePopupPanel::Go() {
    if (currentState == ShareState::NotShared)
        Share();
    else if (currentState == ShareState::SharedNotClaimed)
        Claim();
}

void SharePopupPanel::Share() {
    auto onShared = [self = Ref<SharePopupPanel>(this)] {
        if (!self) return;
        self->SetState(ShareState::SharedNotClaimed);
        self->ShowState();
        Toast("分享成功，请领取奖励");
    };
    MV::Share(Localization::GetTranslation("share_invitation"), shareLabel, onShared,
              [] { Toast("分享失败，请重试"); });
}

void SharePopupPanel::Claim() {
    SetState(ShareState::Claimed);
    Cashier::HandFrom(GoButton->Place().Position(), {RewardType::WildCards, Reward},
                      {PlacementType::Arena_Reward, "ShareReward"});
    ShowState();
    Toast("领取成功");
    AfterReal(0.5, [this] { Close(); });
}
