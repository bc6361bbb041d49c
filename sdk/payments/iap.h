#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Mistvale::IAP {

// Something that was bought for money.
struct Order {
    std::string id, appId, openId, productId, productName, status;
    int amount = 0;
};

// Payments. A desktop sells nothing, so that no order was ever paid.
class IAP {
public:
    static inline std::vector<Order> PaidOrders;

    static void LoadPaidOrders(const std::function<void()>& onLoaded) { onLoaded(); }
};

}  // namespace Mistvale::IAP
