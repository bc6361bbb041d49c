#include "sdk/payments/reward_queue.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "engine/data/record.h"
#include "sdk/analytics/analytics.h"
#include "sdk/payments/payment_service.h"

namespace Mistvale::IAP {
namespace {

constexpr int patience = 3;  // failures in a row

}  // namespace

void RewardQueue::Load() {
    std::string text = Preferences::Device().GetString(KeyCompletedOrders);
    Log::Guard("[IAP] The completed orders can't be read", [&] {
        if (!text.empty()) orders = FromText<std::vector<Order>>(text, KeyCompletedOrders);
    });
    for (const Order& order : orders) known.insert(order.id);
    Begin();
}

void RewardQueue::Add(const Order& order) {
    if (!known.insert(order.id).second) return;
    orders.push_back(order);
    Save();
    Begin();
}

// At once, and the goods with it: the service is told next.
void RewardQueue::Save() const {
    Preferences::Device().SetString(KeyCompletedOrders, ToText(orders));
    Preferences::Device().Flush();
}

void RewardQueue::Begin() {
    if (!orders.empty() && !reporting.IsRunning()) reporting = Start(Report());
}

Routine RewardQueue::Report() {
    for (int failures = 0; !orders.empty();) {
        if (co_await PaymentService::ReportRewarded(orders.front().id)) {
            failures = 0;
            const Order order = orders.front();
            orders.erase(orders.begin());
            Save();
            Analytics::LogPurchaseSuccess(order);
        } else if (++failures == patience) {
            failures = 0;
            PutOff();
        }
        if (!orders.empty()) co_await RealSeconds(1);
    }
}

void RewardQueue::PutOff() {
    std::ranges::rotate(orders, orders.begin() + 1);
    Save();
}

}  // namespace Mistvale::IAP
