#pragma once
#include "engine/object/task.h"
#include "sdk/payments/iap.h"

namespace Mistvale::IAP::Impl {

struct Purchase {
    std::string productId, label;
    IAP::OnText onPaymentSuccess, onSuccess;
    IAP::OnFail onFail;
};

// Who sells behind the facade IAP.
class AbstractImplementation : public Component {
public:
    std::vector<Order> PaidOrders;   // as they were when they were last loaded
    bool ArePaidOrdersKnown = true;  // whether the service has answered then
    std::map<std::string, SubsidyLevel> Subsidies;
    bool SupportZephraMiniPay = false;
    bool TakesMoney = true;

    virtual void Init() = 0;
    virtual Task<> PurchaseProduct(Purchase purchase) = 0;
    // Calls back whether or not the service could be asked.
    virtual Task<> LoadPaidOrders(std::function<void()> onLoaded) = 0;
    virtual void CompleteOrder(const Order& order) = 0;
};

}  // namespace Mistvale::IAP::Impl
