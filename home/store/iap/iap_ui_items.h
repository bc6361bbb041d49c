#pragma once
#include "home/store/iap/offer_greying.h"
#include "home/store/iap/ui_item.h"

namespace Tessaro::Internal::IAP {

// Sells something that one has or has not: once owned, it can't be bought again.
class BundleIAPUIItem : public IAPUIItem {
public:
    Ref<SceneObject> alreadyPurchasedOverlay;  // set by the scene; may be absent

    void UpdateUIData() override;
    bool IsBought() const override;
};

// The forge pass for some days.
class ForgePassIAPUIItem : public BundleIAPUIItem {
public:
    bool IsBought() const override;
};

// Rewards without videos. They may run out and be for sale again.
class RemoveAdsIAPUIItem : public BundleIAPUIItem {
public:
    bool IsBought() const override;
};

// A great offer with prizes, which loses its colours once it is owned.
class NoneConsumableIAPUIItem : public BundleIAPUIItem {
public:
    // Set by the scene.
    OfferGreying greying;
    bool disableButtonOnPurchase = true;  // the button goes; otherwise it only can't be pressed

    void UpdateUIData() override;
    bool IsBought() const override;
};

// Sells what an event offers, at the one price of events. It hands over without any ceremony.
class IAPEventUIItem : public IAPUIItem {
public:
    void SetData() override;
    void OnPurchaseComplete(bool success) override;
    std::string GetFormatedItemDataPriceString() const override { return "0.99$"; }
};

// Shows what a video brings. The button for the video stands beside it.
class RVUIItem : public UIItem {
public:
    void OnClick() override {}
    void OnPurchaseComplete(bool success) override;
    void OnVideoWatched() { OnPurchaseComplete(true); }
    std::string GetFormatedItemDataPriceString() const override { return "FREE"; }
};

}  // namespace Tessaro::Internal::IAP
