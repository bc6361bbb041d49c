#include "home/store/offers/starter_pack_popup.h"

#include <algorithm>

#include "core/global_events.h"
#include "core/localization/localization.h"
#include "engine/ui/label.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "ui/button.h"

using Quillon::Distribution::Localization;

void StarterPackPopup::OnStarted() {
    GlobalEvents::OnDailyTimerReset.Add(this, &StarterPackPopup::RefreshUI);
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    store->onBelongingsChanged.Add(this, &StarterPackPopup::RefreshUI);
}

void StarterPackPopup::RefreshUI() {
    auto pack = StarterPackController::Instance;
    if (!pack) return;
    purchaseButton->Object()->SetActive(!pack->ProductHasPurchased());
    if (auto payments = MVIAPController::Instance())
        priceText->SetText(payments->GetProductPrice(StarterPackController::ProductId));
    for (const auto& item : rewardItems) item->RefreshUI();
}

void StarterPackPopup::Purchase() {
    StarterPackController::Instance->PurchasePack([self = Ref(this)] {
        if (self) self->RefreshUI();
    });
}

void StarterPackPopup::ShowPreview() {
    for (const StarterPackRewardSO& day : StarterPackController::Instance->config->days)
        for (const StarterPackRewardData& reward : day.rewards)
            if (!reward.unitId.empty()) return UnitPreviewPanel::Preview(reward.unitId);
}

void StarterPackRewardItem::RefreshUI() {
    auto pack = StarterPackController::Instance;
    const auto& days = pack->RewardStatusList();
    const auto status = std::ranges::find(days, day, &StarterPackRewardStatus::day);
    const bool isDue = pack->ProductHasPurchased() && status != days.end();
    const bool isClaimed = isDue && status->claimed, isUnlocked = isDue && status->unlocked;
    buttonText->SetText(Localization::GetTranslation(GetButtonText(isUnlocked, isClaimed)));
    claimButton->isInteractable = isUnlocked && !isClaimed;
}

std::string StarterPackRewardItem::GetButtonText(bool isUnlocked, bool isClaimed) const {
    if (isClaimed) return "已领取";
    if (isUnlocked) return "领取";
    static constexpr const char* whenItComes[] = {"立即获得", "第二天", "第三天"};
    return whenItComes[std::clamp(day, 0, 2)];
}

void StarterPackRewardItem::ClaimReward() {
    StarterPackController::Instance->ClaimReward(day, Object());
    RefreshUI();
}
