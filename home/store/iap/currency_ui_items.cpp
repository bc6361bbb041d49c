#include "home/store/iap/currency_ui_items.h"

#include "ui/button.h"

namespace Tessaro::Internal::IAP {

void HardCurrencyUIItem::SetData() {
    UIItem::SetData();
    if (purchaseButton) purchaseButton->onClickNow.Add(this, &HardCurrencyUIItem::OnClick);
}

void HardCurrencyUIItem::OnClick() { Buy(); }

void SoftCurrencyUIItem::SetData() {
    UIItem::SetData();
    if (purchaseButton) purchaseButton->onClickNow.Add(this, &SoftCurrencyUIItem::OnClick);
}

void SoftCurrencyUIItem::UpdateUIData() {
    UIItem::UpdateUIData();
    if (purchaseButton) purchaseButton->isInteractable = IsAffordable();
}

void SoftCurrencyUIItem::OnClick() { Buy(); }

std::string SoftCurrencyUIItem::GetFormatedItemDataPriceString() const {
    return "<sprite name=coin>" + CurrencyPurchaseUIItem::GetFormatedItemDataPriceString();
}

}  // namespace Tessaro::Internal::IAP
