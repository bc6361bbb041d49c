#pragma once

#include "sdk/payments/abstract_implementation.h"
#include "sdk/payments/payment_app.h"
#include "sdk/payments/reward_queue.h"

namespace Mistvale::IAP::Impl {

// Sells for money: the payment service prepares an order, the payment app takes the money, and
// the service confirms that it has come in. An order that was paid stays with the service
// until the player has what they bought, whatever happens to the game in between.
class ServiceImplementation : public AbstractImplementation {
public:
    static constexpr float ConfirmationSeconds = 20;

    void Init() override;
    Task<> PurchaseProduct(Purchase purchase) override;
    Task<> LoadPaidOrders(std::function<void()> onLoaded) override;
    void CompleteOrder(const Order& order) override;

private:
    Task<ErrCode> Buy(const Purchase& purchase);
    Task<PayResult> Pay(PreparedOrder order);
    Task<bool> IsConfirmed();

    Ref<RewardQueue> rewarded;
    bool isPurchaseInProgress = false;
    Order current;  // of the purchase in progress
};

}  // namespace Mistvale::IAP::Impl
