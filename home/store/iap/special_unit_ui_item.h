#pragma once
#include "home/store/iap/iap_ui_items.h"

namespace Tessaro::Internal::IAP {

// Sells one unit. Who has won it in an arena already can't pay for it again.
class SpecialUnitUIItem : public BundleIAPUIItem {
public:
    SpecialUnitUIItem() { showCardRewardsPanel = true; }

    void Preview();
    bool IsBought() const override;

private:
    std::string UnitId() const;
};

}  // namespace Tessaro::Internal::IAP
