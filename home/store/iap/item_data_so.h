#pragma once
#include <functional>

#include "core/known_things.h"
#include "home/store/iap/reward_data.h"
#include "player/purse/price.h"

namespace Tessaro::Internal::IAP {

// Something that can be bought: what it costs, and what it brings, in the order in which it is
// shown and handed over. An item without rewards belongs to a feature that hands out its own: the
// starter pack, an event, the piggy bank. The records stand in content/config/store.json and live
// as long as the game.
struct ItemDataSO {
    using SuccessCallback = std::function<void(bool)>;

    std::string name;
    Rewards rewards;

    virtual ~ItemDataSO() = default;
    // The callback may be absent.
    virtual void Purchase(SuccessCallback successCallback) = 0;

    // By name; none when there is no such item.
    static std::shared_ptr<ItemDataSO> Find(const std::string& name);

    static void Fields(auto& field) {
        field("name", &ItemDataSO::name, Known::New(Known::ShopItem))("rewards", &ItemDataSO::rewards);
    }
};

// For money.
struct IAPItemDataSO : ItemDataSO {
    std::string productID;  // of the payment service: "ravelok.pass.forge"

    void Purchase(SuccessCallback successCallback) override;

    // None when no item sells this product.
    static std::shared_ptr<IAPItemDataSO> FindProduct(const std::string& productID);

    static void Fields(auto& field) {
        ItemDataSO::Fields(field);
        field("productID", &IAPItemDataSO::productID, Known::Product);
    }
};

// For something the player owns. Who sells it takes the price: Purchase alone charges nothing.
struct CurrencyPurchaseItemDataSO : ItemDataSO {
    int price = 0;

    virtual CurrencyType Currency() const = 0;
    Price Cost() const { return Currency() == CurrencyType::Gems ? Price{.gems = price} : Price{.coins = price}; }
    void Purchase(SuccessCallback successCallback) override;

    static void Fields(auto& field) {
        ItemDataSO::Fields(field);
        field("price", &CurrencyPurchaseItemDataSO::price);
    }
};

struct SoftCurrencyItemDataSO : CurrencyPurchaseItemDataSO {
    CurrencyType Currency() const override { return CurrencyType::Coin; }
};
struct HardCurrencyItemDataSO : CurrencyPurchaseItemDataSO {
    CurrencyType Currency() const override { return CurrencyType::Gems; }
};

// For watching a video. Its button does all of it, so it can't be bought here.
struct RVItemDataSO : ItemDataSO {
    void Purchase(SuccessCallback successCallback) override;
    void Check() const;
};

}  // namespace Tessaro::Internal::IAP
