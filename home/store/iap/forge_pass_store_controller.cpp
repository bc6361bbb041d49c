#include "home/store/iap/forge_pass_store_controller.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/retention/forge/forge_bank.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/store/iap/ui_item.h"
#include "home/store/offers/prize_display_element.h"
#include "ui/format_number.h"

using Quillon::Distribution::Localization;

namespace {

void Show(const Ref<PrizeDisplayElement>& prize, int amount) {
    if (!prize) return;
    prize->Object()->SetActive(amount > 0);
    prize->ShowAmount(FormatNumber::Format(amount));
}

}  // namespace

// The panel.

TimeSpan ForgePass_StorePanel::TimeLeft() const { return ForgePassController::Instance()->GetTimeLeft(); }

void ForgePass_StorePanel::UpdateUI(bool isTemporary) {
    const ForgeBank sum = ForgeBank::Count();
    item->UpdateUIData();
    Show(coinsDisplay, sum.coins);
    Show(woodDisplay, sum.wood);
    Show(gemsDisplay, sum.gems);
    Show(cardsDisplay, sum.cards);
    noRewardsColectedYetText->Object()->SetActive(sum.IsEmpty());
    youGetRewardsText->Object()->SetActive(!sum.IsEmpty());
    youGetRewardsText->SetText(ForgePassStoreController::RewardsLine(isTemporary));
}

// The controller.

void ForgePassStoreController::OnInitialized() {
    auto pass = ForgePassController::Instance();
    const bool isTemporary = pass && pass->TemporaryForgePass();
    if (forgePassStorePanelPermanent) forgePassStorePanelPermanent->Object()->SetActive(!isTemporary);
    if (forgePassStorePanelTemporary) forgePassStorePanelTemporary->Object()->SetActive(isTemporary);
    if (!pass) return;
    if (isTemporary && forgePassStorePanelTemporary) forgePassStorePanelTemporary->SetActive(pass->IsForgePassActive());
    pass->OnPassActiveChanged.Add(this, &ForgePassStoreController::OnChangePassStatus);
}

void ForgePassStoreController::OnChangePassStatus(bool isActive) {
    if (!forgePassStorePanelTemporary) return;
    if (ForgePassController::Instance()->TemporaryForgePass()) forgePassStorePanelTemporary->SetActive(isActive);
    UpdateUI();
}

void ForgePassStoreController::UpdateUI() {
    auto pass = ForgePassController::Instance();
    const bool isTemporary = pass && pass->TemporaryForgePass();
    auto panel = isTemporary ? forgePassStorePanelTemporary : forgePassStorePanelPermanent;
    if (panel) panel->UpdateUI(isTemporary);
}

std::string ForgePassStoreController::RewardsLine(bool isTemporary) {
    const char* key = !isTemporary             ? "shop_offers_forgePass_desc_1"
                      : ForgeBank::IsEndless() ? "shop_offers_forgePass_desc_1.1"
                                               : "shop_offers_forgePass_desc_1.2";
    auto forge = ForgeController::Instance();
    const int levels = ForgeBank::IsEndless() ? forge->GetCurrentLevel() : int(forge->GetPastPassRewards().size());
    return "+ " + Format(Localization::GetTranslation(key), levels);
}
