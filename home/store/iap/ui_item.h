#pragma once
#include "engine/object/component.h"
#include "engine/object/event.h"
#include "home/store/iap/item_data_so.h"

class Label;
namespace Tessaro {
class Button;
}

namespace Tessaro::Internal::IAP {

// The tile of something that can be bought. Its price and what it brings are written by itself.
class UIItem : public Component {
public:
    // Set by the scene; the labels may be absent.
    std::shared_ptr<ItemDataSO> itemDataSO;
    Ref<Label> arenaText, purchasePriceText;
    Ref<Button> purchaseButton;
    std::vector<Ref<Label>> rewardsAmountText;  // in the order of the rewards; a chest has two: coins and cards

    // Once, before it is seen.
    virtual void SetData();
    // Whenever something may have changed: what the player owns, how much a pack holds.
    virtual void UpdateUIData();
    virtual void OnClick() = 0;
    virtual void OnPurchaseComplete(bool success) = 0;
    virtual std::string GetFormatedItemDataPriceString() const = 0;

protected:
    void GrantRewards(Ref<SceneObject> from);
};

// For coins or gems. A tap that pays hands over at once.
class CurrencyPurchaseUIItem : public UIItem {
public:
    void OnPurchaseComplete(bool success) override;
    std::string GetFormatedItemDataPriceString() const override;

protected:
    const CurrencyPurchaseItemDataSO& Item() const;
    bool IsAffordable() const;
    void Buy() {
        itemDataSO->Purchase([this](bool success) { OnPurchaseComplete(success); });
    }
};

// Sells a product for money: pays, records, hands over.
class IAPUIItem : public UIItem {
public:
    Event<bool> OnPurchaseCompleteEvent;  // after the rewards were handed over
    bool showCardRewardsPanel = false;
    float delayAfterBuy = 0;  // seconds
    bool disablePurchaseButtonOnPurchase = false;

    void SetData() override;
    void UpdateUIData() override;
    void OnClick() override;
    void OnPurchaseComplete(bool success) override;
    std::string GetFormatedItemDataPriceString() const override;

    const std::string& ProductID() const { return Item().productID; }
    // Sold once, and the player has it, however it came.
    virtual bool IsBought() const { return false; }

protected:
    IAPItemDataSO& Item() const { return static_cast<IAPItemDataSO&>(*itemDataSO); }

private:
    void HandOver();
    void ShowCards() const;
};

}  // namespace Tessaro::Internal::IAP
