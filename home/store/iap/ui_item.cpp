#include "home/store/iap/ui_item.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/result/card_rewards_panel.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/button.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace Tessaro::Internal::IAP {

namespace {

// The texts under the pictures of the rewards, one after another.
class AmountTexts {
public:
    explicit AmountTexts(const std::vector<Ref<Label>>& texts) : next(texts.begin()), end(texts.end()) {}
    void Write(int amount) {
        if (next != end && *next) (*next)->SetText(FormatNumber::Format(amount));
        if (next != end) ++next;
    }

private:
    std::vector<Ref<Label>>::const_iterator next, end;
};

void ToggleBlocker(bool isShown) {
    auto store = StoreController::Instance();
    if (store && store->blocker) store->blocker->SetActive(isShown);
}

}  // namespace

void UIItem::SetData() {
    auto arenas = ArenaProgressionController::Instance();
    if (arenaText && arenas)
        arenaText->SetText(Format("{0} {1}", Quillon::Distribution::Localization::GetTranslation("generic_arena"),
                                  arenas->GetCurrentArenaIndex() + 1));
}

void UIItem::UpdateUIData() {
    AmountTexts texts(rewardsAmountText);
    for (const auto& reward : itemDataSO->rewards) {
        if (auto currency = dynamic_cast<CurrencyRewardData*>(reward.get())) texts.Write(currency->GetAmount());
        auto chest = dynamic_cast<ChestRewardData*>(reward.get());
        if (!chest) continue;
        const auto contents = ChestRewardData::GetAmount(chest->chestType);
        texts.Write(contents.coins);
        texts.Write(contents.cards);
    }
    if (purchasePriceText) purchasePriceText->SetText(GetFormatedItemDataPriceString());
}

void UIItem::GrantRewards(Ref<SceneObject> from) {
    SoundController::Play(SoundType::PurchaseChimes);
    VibrationsController::VibrateVictory();
    for (const auto& reward : itemDataSO->rewards) reward->GrantReward(from);
}

const CurrencyPurchaseItemDataSO& CurrencyPurchaseUIItem::Item() const {
    return static_cast<CurrencyPurchaseItemDataSO&>(*itemDataSO);
}

bool CurrencyPurchaseUIItem::IsAffordable() const {
    auto currencies = CurrencyController::Instance();
    return currencies && currencies->CanPay(Item().Cost());
}

std::string CurrencyPurchaseUIItem::GetFormatedItemDataPriceString() const {
    return FormatNumber::Format(Item().price);
}

void CurrencyPurchaseUIItem::OnPurchaseComplete(bool success) {
    if (success && StoreController::Instance()->PayFor(Item())) GrantRewards(Object());
}

void IAPUIItem::SetData() {
    UIItem::SetData();
    if (purchaseButton) purchaseButton->onClickNow.Add(this, &IAPUIItem::OnClick);
}

void IAPUIItem::UpdateUIData() {
    UIItem::UpdateUIData();
    if (purchaseButton && !disablePurchaseButtonOnPurchase) purchaseButton->isInteractable = true;
}

void IAPUIItem::OnClick() {
    itemDataSO->Purchase([tile = Ref(this), product = ProductID()](bool success) {
        if (tile) return tile->OnPurchaseComplete(success);
        // The scene has begun anew meanwhile. What was paid comes all the same, or is still missing.
        if (success) StoreController::Instance()->OnPurchaseSuccess(product);
    });
}

std::string IAPUIItem::GetFormatedItemDataPriceString() const {
    auto payments = MVIAPController::Instance();
    return payments ? payments->GetProductPrice(ProductID()) : "";
}

void IAPUIItem::OnPurchaseComplete(bool success) {
    if (success) HandOver();
    ToggleBlocker(false);
    OnPurchaseCompleteEvent(success);
    if (success && showCardRewardsPanel) ShowCards();
}

void IAPUIItem::HandOver() {
    StoreController::Instance()->AddIAPItemData(IAPItemData::Now(ProductID()));
    if (purchaseButton && disablePurchaseButtonOnPurchase) purchaseButton->isInteractable = false;
    GrantRewards(Object());
    UpdateUIData();
    StoreController::Instance()->UpdateUIItems();
}

// The window that has sold them may be closed by then.
void IAPUIItem::ShowCards() const {
    ToggleBlocker(true);
    StoreController::Instance()->After(delayAfterBuy, [] {
        auto cards = CardRewardsPanel::Instance;
        // It takes the blocker away when it closes.
        if (cards && cards->hasAnyCards)
            PanelController::Instance()->OpenSinglePanel(cards);
        else
            ToggleBlocker(false);
    });
}

}  // namespace Tessaro::Internal::IAP
