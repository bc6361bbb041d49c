#pragma once
#include "sdk/payments/abstract_implementation.h"

namespace Mistvale::IAP::Impl {

// Gives everything away without asking anybody: for developers, and for tests of what is sold.
class DebuggingImplementation : public AbstractImplementation {
public:
    void Init() override;
    // Succeeds a frame later.
    Task<> PurchaseProduct(Purchase purchase) override;
    // Asks the service's test endpoint. Whatever it says, there are two more orders each time, so that there is
    // something to repair; on an iOS device there are those that it names.
    Task<> LoadPaidOrders(std::function<void()> onLoaded) override;
    void CompleteOrder(const Order& order) override;

private:
    void AddSamples();
};

}  // namespace Mistvale::IAP::Impl
