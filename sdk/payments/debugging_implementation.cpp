#include "sdk/payments/debugging_implementation.h"

#include "engine/base/device_clock.h"
#include "engine/base/format.h"
#include "engine/net/web.h"
#include "sdk/api_response.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/mv.h"

namespace Mistvale::IAP::Impl {

void DebuggingImplementation::Init() {
    Log::Info("[IAP] Init");
    TakesMoney = false;
}

Task<> DebuggingImplementation::PurchaseProduct(Purchase purchase) {
    co_await NextFrame();
    purchase.onPaymentSuccess(purchase.productId);
    purchase.onSuccess(purchase.productId);
}

Task<> DebuggingImplementation::LoadPaidOrders(std::function<void()> onLoaded) {
    const bool isIos = MV::Platform().OS.Get() == RuntimeOS::Ios;
    const CloudStorage::Player player = MV::Player();
    const std::string url =
        Endpoints::Base() + Format("/api/v3/{0}/paid?gameAppId={1}&openId={2}", isIos ? "wechat-pay" : "midas/token",
                                   Web::Escape(player.appId), Web::Escape(player.openId));
    auto reply = co_await Http::Get<ApiResponse<std::vector<Order>>>(url);
    const bool isKnown = !reply.error && reply.data && reply.data->errCode == 0;
    ArePaidOrdersKnown = !isIos || isKnown;
    if (!isIos)
        AddSamples();
    else if (isKnown)
        PaidOrders = reply.data->data.value_or(std::vector<Order>());
    onLoaded();
}

void DebuggingImplementation::AddSamples() {
    Order order{.id = "123", .appId = "123", .openId = "123", .categoryId = "123", .amount = 1, .status = "123"};
    order.exchangeRate = 100;
    order.createdAt = DeviceClock::Now().ToIso();
    for (auto [productId, name] : {std::pair{"ravelok.event.pack.5", "首充"}, {"ravelok.ivy.unit", "小钻石"}}) {
        order.productId = productId;
        order.productName = name;
        PaidOrders.push_back(order);
    }
}

void DebuggingImplementation::CompleteOrder(const Order& order) { Log::Info("[IAP] CompleteOrder " + ToText(order)); }

}  // namespace Mistvale::IAP::Impl
