#pragma once
#include <set>

#include "engine/object/component.h"
#include "sdk/payments/iap.h"

namespace Mistvale::IAP {

// Orders whose goods the player has, as long as the service doesn't know it. It outlives the
// process, and never gives up while an order is left.
class RewardQueue : public Component {
public:
    static constexpr const char* KeyCompletedOrders = "CompletedOrders";

    void Load();
    void Add(const Order& order);
    // Also after it was reported: an older list of paid orders may still be on its way.
    bool Knows(const std::string& orderId) const { return known.contains(orderId); }

private:
    void Save() const;
    void Begin();
    Routine Report();
    void PutOff();  // lets the others go first

    std::vector<Order> orders;
    std::set<std::string> known;
    RoutineHandle reporting;
};

}  // namespace Mistvale::IAP
