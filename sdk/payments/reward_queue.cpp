#include "sdk/payments/reward_queue.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/data/on_disk.h"
#include "engine/data/preferences.h"
#include "engine/data/record.h"
#include "sdk/analytics/analytics.h"
#include "sdk/payments/payment_service.h"

namespace Mistvale::IAP {
namespace {

constexpr int patience = 3;  // failures in a row

template <class T>
std::vector<T> Read(const char* key) {
    std::vector<T> list;
    const std::string text = Preferences::Device().GetString(key);
    Log::Guard("[IAP] The orders can't be read", [&] {
        if (!text.empty()) list = FromText<std::vector<T>>(text, key);
    });
    return list;
}

}  // namespace

void RewardQueue::Load() {
    orders = Read<Order>(KeyCompletedOrders);
    reported = Read<std::string>(KeyReportedOrders);
    Begin();
}

bool RewardQueue::Knows(const std::string& orderId) const {
    return std::ranges::count(orders, orderId, &Order::id) || std::ranges::count(reported, orderId);
}

void RewardQueue::Add(const Order& order) {
    if (Knows(order.id)) return;
    orders.push_back(order);
    Save();
    Begin();
}

void RewardQueue::Save() const {
    Preferences::Device().SetString(KeyCompletedOrders, ToText(orders));
    Preferences::Device().SetString(KeyReportedOrders, ToText(reported));
}

void RewardQueue::Begin() {
    if (!orders.empty() && !reporting.IsRunning()) reporting = Start(Report());
}

// The service forgets what it is told of: before that the goods are where no kill can take them.
Routine RewardQueue::Report() {
    for (int failures = 0; !orders.empty();) {
        co_await OnDisk();
        if (co_await PaymentService::ReportRewarded(orders.front().id)) {
            failures = 0;
            const Order order = orders.front();
            orders.erase(orders.begin());
            reported.push_back(order.id);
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
