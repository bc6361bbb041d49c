#include "sdk/payments/iap.h"

#include "core/developer_rights.h"
#include "engine/base/log.h"
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"
#include "sdk/analytics/analytics.h"
#include "sdk/payments/debugging_implementation.h"
#include "sdk/payments/service_implementation.h"

namespace Mistvale::IAP {
namespace {

Ref<Impl::AbstractImplementation> impl;

template <class Callback>
Callback OrNothing(Callback callback) {
    return callback ? callback : [](const auto&) {};
}

}  // namespace

const char* NameOf(ErrCode code) {
    static constexpr const char* names[] = {
        "Unknown", "Ok", "AnotherPurchaseInProgress", "PaymentFailed", "NotInitialized", "Timeout", "UserCancelled"};
    return names[int(code)];
}

void IAP::Init() {
    auto payments = SceneObject::Create("Payments");
    if (HasDeveloperRights())
        Use(payments->Add<Impl::DebuggingImplementation>());
    else
        Use(payments->Add<Impl::ServiceImplementation>());
}

void IAP::Use(Ref<Impl::AbstractImplementation> implementation) {
    if (impl) Destroy(Ref<SceneObject>(impl->Object()));
    impl = implementation;
    Scene::KeepThroughLoads(impl->Object());
    impl->Init();
}

void IAP::PurchaseProduct(const std::string& productId, const std::string& label, bool, OnText onPaymentSuccess,
                          OnText onSuccess, OnFail onFail) {
    Analytics::LogPurchaseRequest(label);
    Impl::Purchase purchase{productId, label, OrNothing(onPaymentSuccess), OrNothing(onSuccess), OrNothing(onFail)};
    if (!impl) return purchase.onFail(ErrCode::NotInitialized);
    impl->PurchaseProduct(std::move(purchase));
}

bool IAP::TakesMoney() { return impl && impl->TakesMoney; }

const std::vector<Order>& IAP::PaidOrders() {
    static const std::vector<Order> none;
    return impl ? impl->PaidOrders : none;
}

bool IAP::ArePaidOrdersKnown() { return impl && impl->ArePaidOrdersKnown; }

void IAP::LoadPaidOrders(std::function<void()> onLoaded) {
    if (!impl) return onLoaded();
    impl->LoadPaidOrders(std::move(onLoaded));
}

Task<std::string> IAP::PurchaseProductAsync(std::string productId, std::string label, bool diamondPay,
                                            OnText onPaymentSuccess) {
    struct Outcome {
        std::optional<std::string> text;
        std::optional<ErrCode> code;
    };
    auto outcome = std::make_shared<Outcome>();
    PurchaseProduct(
        productId, label, diamondPay, onPaymentSuccess, [outcome](const std::string& text) { outcome->text = text; },
        [outcome](ErrCode code) { outcome->code = code; });
    const std::function<bool()> isOver = [outcome] { return outcome->text || outcome->code; };
    co_await Until(isOver);
    if (outcome->code)
        throw std::runtime_error(std::string("Purchase failed with error code: ") + NameOf(*outcome->code));
    co_return *outcome->text;
}

Task<> IAP::LoadPaidOrdersAsync() {
    auto isLoaded = std::make_shared<bool>(false);
    LoadPaidOrders([isLoaded] { *isLoaded = true; });
    const std::function<bool()> isOver = [isLoaded] { return *isLoaded; };
    co_await Until(isOver);
}

const std::map<std::string, SubsidyLevel>& IAP::Subsidies() {
    static const std::map<std::string, SubsidyLevel> none;
    return impl ? impl->Subsidies : none;
}

bool IAP::SupportZephraMiniPay() { return impl && impl->SupportZephraMiniPay; }

void IAP::LoadSubsidy(std::function<void()> onLoaded) {
    Log::Info("[IAP] LoadSubsidy");
    if (onLoaded) onLoaded();
}

float IAP::GetSubsidyAfterMoneyByMoney(int money) {
    Log::Info("[IAP] GetSubsidyByMoney " + std::to_string(money));
    return float(money);
}

void IAP::CompleteOrder(const Order& order) {
    if (impl) impl->CompleteOrder(order);
}

}  // namespace Mistvale::IAP
