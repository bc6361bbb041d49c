#include "home/store/iap/forge_pass_store_controller.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/progression/cards/chest_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/store/iap/ui_item.h"
#include "home/store/offers/prize_display_element.h"
#include "ui/format_number.h"

using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::Rewards;

namespace {

// Of everything that was ever missed, or of the last levels only.
bool IsBankEndless() { return Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards == -1; }

struct Banked {
    int coins = 0, wood = 0, gems = 0, cards = 0;

    bool IsEmpty() const { return coins + wood + gems + cards == 0; }
};

// Chests count by what will be in them.
Banked CountBank(const std::vector<ForgeClaimedRewardsData>& bank) {
    Banked sum;
    for (const auto& reward : bank) {
        if (reward.rewardType == ForgeRewardType::Coin) sum.coins += reward.rewardAmount;
        if (reward.rewardType == ForgeRewardType::Wood) sum.wood += reward.rewardAmount;
        if (reward.rewardType == ForgeRewardType::Gem) sum.gems += reward.rewardAmount;
        if (reward.rewardType != ForgeRewardType::Chest) continue;
        ChestRewardSummary inside;
        if (auto chests = ChestController::Instance())
            chests->TryGetRewardSummary(reward.chestType, reward.arenaIndex + 1, inside);
        sum.coins += inside.Gold;
        sum.cards += inside.Cards;
    }
    return sum;
}

void Show(const Ref<PrizeDisplayElement>& prize, int amount) {
    if (!prize) return;
    prize->Object()->SetActive(amount > 0);
    prize->ShowAmount(FormatNumber::Format(amount));
}

}  // namespace

// The panel.

TimeSpan ForgePass_StorePanel::TimeLeft() const { return ForgePassController::Instance()->GetTimeLeft(); }

const Rewards& ForgePass_StorePanel::GetRewards() const { return item->itemDataSO->rewards; }

void ForgePass_StorePanel::UpdateUI(bool isTemporary) {
    auto forge = ForgeController::Instance();
    if (!forge) return;
    const Banked sum = CountBank(IsBankEndless() ? forge->GetCollectedForgeRewards() : forge->GetPastPassRewards());
    cardsAmount = sum.cards;
    const Rewards& rewards = GetRewards();
    if (rewards.size() > 2) {
        rewards[0]->SetRewardAmount(sum.coins);
        rewards[1]->SetRewardAmount(sum.wood);
        rewards[2]->SetRewardAmount(sum.gems);
    }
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

Ref<ForgePass_StorePanel> ForgePassStoreController::Panel() const {
    auto pass = ForgePassController::Instance();
    return pass && pass->TemporaryForgePass() ? forgePassStorePanelTemporary : forgePassStorePanelPermanent;
}

void ForgePassStoreController::UpdateUI() {
    auto panel = Panel();
    if (!panel) return;
    panel->UpdateUI(panel == forgePassStorePanelTemporary);
    cardsAmount = panel->cardsAmount;
}

const Rewards& ForgePassStoreController::GetRewards() const {
    static const Rewards none;
    auto panel = Panel();
    return panel ? panel->GetRewards() : none;
}

std::string ForgePassStoreController::RewardsLine(bool isTemporary) {
    const char* key = !isTemporary      ? "shop_offers_forgePass_desc_1"
                      : IsBankEndless() ? "shop_offers_forgePass_desc_1.1"
                                        : "shop_offers_forgePass_desc_1.2";
    auto forge = ForgeController::Instance();
    const int levels = IsBankEndless() ? forge->GetCurrentLevel() : int(forge->GetPastPassRewards().size());
    return "+ " + Format(Localization::GetTranslation(key), levels);
}
