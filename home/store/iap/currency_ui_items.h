#pragma once
#include "home/store/iap/ui_item.h"

namespace Tessaro::Internal::IAP {

// Sells for gems. Who has too few is shown where there are more.
class HardCurrencyUIItem : public CurrencyPurchaseUIItem {
public:
    void SetData() override;
    void OnClick() override;
};

// Sells for coins. Who has too few can't press it.
class SoftCurrencyUIItem : public CurrencyPurchaseUIItem {
public:
    void SetData() override;
    void UpdateUIData() override;
    void OnClick() override;
    std::string GetFormatedItemDataPriceString() const override;
};

}  // namespace Tessaro::Internal::IAP
