#pragma once
#include <optional>

#include "sdk/payments/iap.h"
#include "sdk/payments/payment_app.h"

namespace Mistvale::IAP {

// The makers' payment service. Every question is signed with a key that only this
// installation and the service know, and no success counts that isn't signed as well.
class PaymentService {
public:
    // None if the service can't be reached, or won't sell it.
    static Task<std::optional<PreparedOrder>> CreateOrder(std::string productId);
    static Task<bool> IsPaid(std::string orderId, std::string productId);
    // Whether the service has heard it.
    static Task<bool> ReportRewarded(std::string orderId);
    // Paid, and not yet reported as rewarded. None if nobody knows.
    static Task<std::optional<std::vector<Order>>> PaidOrders();
    // What a payment app tells by ways of its own: that the money has come in. No money moves.
    static Task<bool> PayForTest(std::string orderId);
};

}  // namespace Mistvale::IAP
