#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/known_things.h"
#include "core/persistent_singleton.h"
#include "sdk/payments/iap.h"

// A product of the payment service.
struct ProductInfo {
    std::string ProductId;
    float Price = 0;          // in yuan
    std::string ProductName;  // the key of its text
    std::string EventName;    // how reports call it

    static void Fields(auto& field) {
        using P = ProductInfo;
        field("ProductId", &P::ProductId, Known::New(Known::Product))("Price", &P::Price);
        field("ProductName", &P::ProductName, Known::Text)("EventName", &P::EventName);
    }
};

struct IapProductConfig {
    std::vector<ProductInfo> ProductInfos;

    static void Fields(auto& field) { field("ProductInfos", &IapProductConfig::ProductInfos); }
};

// The one door through which the game spends real money. It keeps the player's hands off while
// a purchase runs, and tells how it ended.
class MVIAPController : public PersistentSingleton<MVIAPController> {
public:
    using Callback = std::function<void(bool isPaid)>;

    bool StarterPackShown = false;  // was it offered since the game started?

    // The callback comes exactly once.
    void Purchase(const std::string& productID, bool diamondPay, Callback callback);
    // None when nothing is known of it.
    const ProductInfo* GetProduct(const std::string& productID) const;
    // "￥30.00"; "0.00" when nothing is known of it.
    std::string GetProductPrice(const std::string& productID) const;
    void TrackPayClickEvent(const std::string& productID);

protected:
    void OnSingletonInit() override;

private:
    // Tiles ask for prices while the scene is still waking.
    static std::shared_ptr<const IapProductConfig> LoadProducts();
    void Order(const ProductInfo& product, bool diamondPay, const Callback& callback);
    void OnSuccess(const std::string& productID, const Callback& callback);
    void OnFail(Mistvale::IAP::ErrCode reason, const Callback& callback);
    Task<> BringToCloud();

    std::shared_ptr<const IapProductConfig> productConfig = LoadProducts();
};
