#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/object/event.h"
#include "engine/object/task.h"

namespace Mistvale::IAP {

namespace Impl {
class AbstractImplementation;
}

// Something that was bought for money, as the payment service knows it.
struct Order {
    std::string id, appId, openId, productId, categoryId;
    int amount = 0;  // in hundredths
    std::string status, productName;
    bool diamondPay = false;
    int exchangeRate = 0;
    std::string createdAt;

    static void Fields(auto& field) {
        field("id", &Order::id)("appId", &Order::appId)("openId", &Order::openId)("productId", &Order::productId);
        field("categoryId", &Order::categoryId)("amount", &Order::amount)("status", &Order::status);
        field("productName", &Order::productName)("diamondPay", &Order::diamondPay);
        field("exchangeRate", &Order::exchangeRate)("createdAt", &Order::createdAt);
    }
};

// What a host adds to the money of whoever buys so many at once, in hundredths.
struct SubsidyLevel {
    int buyQuantity = 0, money = 0, subsidyMoney = 0, subsidyAfterMoney = 0;
    std::string subsidyType;
    int subsidyRatioId = 0;
};

// Timeout: the money may be gone, and the service hasn't confirmed it. The order is found among PaidOrders then.
enum class ErrCode { Unknown, Ok, AnotherPurchaseInProgress, PaymentFailed, NotInitialized, Timeout, UserCancelled };
const char* NameOf(ErrCode code);

// Payments. One purchase runs at a time; exactly one of onSuccess and onFail ends it.
class IAP {
public:
    using OnText = std::function<void(const std::string&)>;
    using OnFail = std::function<void(ErrCode)>;

    // From now on the makers' payment service sells; for developers everything is free.
    static void Init();
    // Sells through another one, which lives through all scenes. A test that buys something
    // says: IAP::Use(SceneObject::Create("Payments")->Add<Impl::DebuggingImplementation>());
    static void Use(Ref<Impl::AbstractImplementation> implementation);

    // onPaymentSuccess comes before the service has confirmed the payment. What was bought must
    // be handed over within onSuccess: the order counts as settled when it returns, and as missing when it throws.
    static void PurchaseProduct(const std::string& productId, const std::string& label, bool diamondPay,
                                OnText onPaymentSuccess, OnText onSuccess, OnFail onFail);
    // The same for whoever can wait: gives what onSuccess would, and throws what onFail would.
    static Task<std::string> PurchaseProductAsync(std::string productId, std::string label, bool diamondPay,
                                                  OnText onPaymentSuccess = {});
    // Or is everything free?
    static bool TakesMoney();
    // Paid, but never handed over.
    static const std::vector<Order>& PaidOrders();
    // Whether the last question for them was answered. If not, none are no proof that nothing is missing.
    static bool ArePaidOrdersKnown();
    static void LoadPaidOrders(std::function<void()> onLoaded);
    static Task<> LoadPaidOrdersAsync();
    // What was bought has been handed over: the service may forget it.
    static void CompleteOrder(const Order& order);
    static inline Event<> onOrderCompleted;  // also one that was collected later

    // What the host adds to the player's money, which is nothing here.
    static const std::map<std::string, SubsidyLevel>& Subsidies();
    static void LoadSubsidy(std::function<void()> onLoaded);
    static float GetSubsidyAfterMoneyByMoney(int money);
    // Whether small sums may be taken from what the player has with the host.
    static bool SupportZephraMiniPay();
};

}  // namespace Mistvale::IAP
