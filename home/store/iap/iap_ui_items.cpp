#include "home/store/iap/iap_ui_items.h"

#include "home/retention/forge/forge_pass_controller.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/prize_display_element.h"
#include "ui/button.h"

namespace Tessaro::Internal::IAP {

bool BundleIAPUIItem::IsBought() const {
    auto store = StoreController::Instance();
    return store && store->DidPurchaseItem(ProductID());
}

void BundleIAPUIItem::UpdateUIData() {
    IAPUIItem::UpdateUIData();
    const bool isBought = IsBought();
    if (alreadyPurchasedOverlay) alreadyPurchasedOverlay->SetActive(isBought);
    if (purchaseButton) purchaseButton->isInteractable = !isBought;
}

bool ForgePassIAPUIItem::IsBought() const {
    auto pass = ForgePassController::Instance();
    return pass && pass->IsForgePassActive();
}

bool RemoveAdsIAPUIItem::IsBought() const {
    auto store = StoreController::Instance();
    return store && store->NoRVOwned();
}

// The resources pack comes back with every arena.
bool NoneConsumableIAPUIItem::IsBought() const {
    if (ProductID() != "ravelok.resources.pack") return BundleIAPUIItem::IsBought();
    auto pack = ResourcesPack_StoreController::Instance();
    return pack && !pack->isAvailableToBuy;
}

void NoneConsumableIAPUIItem::UpdateUIData() {
    BundleIAPUIItem::UpdateUIData();
    const bool isBought = IsBought();
    for (const auto& prize : greying.prizesToTurnGrayscale) prize->Init(isBought);
    if (isBought) greying.TurnToGrayscale();
    if (purchaseButton && disableButtonOnPurchase) purchaseButton->Object()->SetActive(!isBought);
}

void IAPEventUIItem::SetData() {
    if (purchaseButton) purchaseButton->onClickNow.Clear();
    IAPUIItem::SetData();
    UpdateUIData();
}

void IAPEventUIItem::OnPurchaseComplete(bool success) {
    if (success) {
        StoreController::Instance()->AddIAPItemData(IAPItemData::Now(ProductID()));
        GrantRewards(nullptr);
    }
    OnPurchaseCompleteEvent(success);
}

void RVUIItem::OnPurchaseComplete(bool success) {
    if (success) GrantRewards(Object());
}

}  // namespace Tessaro::Internal::IAP
