#include "sdk/payments/debugging_implementation.h"

#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/data/record.h"

namespace Mistvale::IAP::Impl {

void DebuggingImplementation::Init() { Log::Info("[IAP] Init"); }

Task<> DebuggingImplementation::PurchaseProduct(Purchase purchase) {
    co_await NextFrame();
    purchase.onPaymentSuccess(purchase.productId);
    purchase.onSuccess(purchase.productId);
}

Task<> DebuggingImplementation::LoadPaidOrders(std::function<void()> onLoaded) {
    co_await NextFrame();
    Order order{.id = "123", .appId = "123", .openId = "123", .categoryId = "123", .amount = 1, .status = "123"};
    order.exchangeRate = 100;
    order.createdAt = DeviceClock::Now().ToIso();
    for (auto [productId, name] : {std::pair{"ravelok.event.pack.5", "首充"}, {"ravelok.ivy.unit", "小钻石"}}) {
        order.productId = productId;
        order.productName = name;
        PaidOrders.push_back(order);
    }
    onLoaded();
}

void DebuggingImplementation::CompleteOrder(const Order& order) { Log::Info("[IAP] CompleteOrder " + ToText(order)); }

}  // namespace Mistvale::IAP::Impl
