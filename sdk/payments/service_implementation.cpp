#include "sdk/payments/service_implementation.h"

#include <set>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"
#include "sdk/analytics/tracking.h"
#include "sdk/mv.h"
#include "sdk/payments/payment_service.h"

namespace Mistvale::IAP::Impl {

void ServiceImplementation::Init() {
    rewarded = Object()->Add<RewardQueue>();
    rewarded->Load();
    LoadPaidOrders([] {});  // until the menu is there it is known what never came
}

Task<> ServiceImplementation::PurchaseProduct(Purchase purchase) {
    Log::Info(Format("PurchaseProduct {0} {1}", purchase.label, purchase.productId));
    if (isPurchaseInProgress) {
        Log::Info("[IAP] Another purchase in progress, do nothing.");
        co_return purchase.onFail(ErrCode::AnotherPurchaseInProgress);
    }
    isPurchaseInProgress = true;
    ErrCode outcome = ErrCode::Unknown;
    try {
        outcome = co_await Buy(purchase);
    } catch (const std::exception& e) {
        Log::Error(std::string("[IAP] The purchase broke off: ") + e.what());
    }
    isPurchaseInProgress = false;
    const Order order = std::exchange(current, {});
    if (outcome != ErrCode::Ok) co_return purchase.onFail(outcome);
    // Until it is handed over it counts as missing: whatever goes wrong, the player finds it there.
    PaidOrders.push_back(order);
    purchase.onSuccess(order.id);
    CompleteOrder(order);
    Tracking::TrackOrder(order);
}

Task<ErrCode> ServiceImplementation::Buy(const Purchase& purchase) {
    std::optional<PreparedOrder> prepared = co_await PaymentService::CreateOrder(purchase.productId);
    // An answer that comes a second time would sell what has been handed over already.
    if (!prepared || rewarded->Knows(prepared->prepayId)) co_return ErrCode::Unknown;
    current = {.id = prepared->prepayId, .appId = prepared->appId, .productId = purchase.productId};
    current.amount = prepared->amount;
    current.productName = purchase.label;  // for reports; the player reads the service's
    Log::Info("[IAP] RequestPayment: " + current.id);
    PayResult result = co_await Pay(*prepared);
    if (result != PayResult::Ok) {
        Log::Info(Format("[IAP] The payment failed: errorCode={0}, orderId={1}", int(result), current.id));
        if (result == PayResult::Unanswered) co_return ErrCode::Timeout;
        co_return result == PayResult::Cancelled ? ErrCode::UserCancelled : ErrCode::PaymentFailed;
    }
    purchase.onPaymentSuccess(current.id);
    co_return co_await IsConfirmed() ? ErrCode::Ok : ErrCode::Timeout;
}

Task<PayResult> ServiceImplementation::Pay(PreparedOrder order) {
    auto app = PaymentApp::make ? PaymentApp::make() : nullptr;
    if (!app) co_return PayResult::Failed;
    Scene::KeepThroughLoads(app->Object());
    PayResult result = co_await app->Pay(std::move(order));
    Destroy(Ref<SceneObject>(app->Object()));
    co_return result;
}

// A question that is under way when the time is over is still heard out.
Task<bool> ServiceImplementation::IsConfirmed() {
    for (double end = Time::UnscaledNow() + ConfirmationSeconds; Time::UnscaledNow() < end;) {
        if (co_await PaymentService::IsPaid(current.id, current.productId)) co_return true;
        co_await RealSeconds(1);
    }
    Log::Info("[IAP] Order not confirmed on server side in 20 seconds, timeout.");
    co_return false;
}

// The service may not know yet what was handed over, and a purchase in progress looks after itself.
Task<> ServiceImplementation::LoadPaidOrders(std::function<void()> onLoaded) {
    std::optional<std::vector<Order>> paid;
    if (MV::IsInitialized()) paid = co_await PaymentService::PaidOrders();
    ArePaidOrdersKnown = paid.has_value();
    if (paid) {
        std::set<std::string> known{current.id};  // named twice, it was still paid for once
        std::erase_if(*paid, [&](auto& order) { return rewarded->Knows(order.id) || !known.insert(order.id).second; });
        PaidOrders = std::move(*paid);
        Log::Info(Format("[IAP] Paid orders loaded: {0}", PaidOrders.size()));
    }
    onLoaded();
}

// At once: while the service is away, no new list takes its place.
void ServiceImplementation::CompleteOrder(const Order& order) {
    rewarded->Add(order);
    std::erase_if(PaidOrders, [id = order.id](const Order& paid) { return paid.id == id; });
    IAP::onOrderCompleted();
}

}  // namespace Mistvale::IAP::Impl
