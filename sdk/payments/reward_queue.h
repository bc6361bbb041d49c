#pragma once
#include "engine/object/component.h"
#include "sdk/payments/iap.h"

namespace Mistvale::IAP {

// Orders whose goods the player has, as long as the service doesn't know it. It outlives the
// process, and never gives up while an order is left.
class RewardQueue : public Component {
public:
    static constexpr const char* KeyCompletedOrders = "CompletedOrders";
    static constexpr const char* KeyReportedOrders = "ReportedOrders";

    void Load();
    void Add(const Order& order);
    // Also after it was reported: an older list of paid orders may still be on its way, or come at the next start.
    bool Knows(const std::string& orderId) const;

private:
    void Save() const;
    void Begin();
    Routine Report();
    void PutOff();  // lets the others go first

    std::vector<Order> orders;
    std::vector<std::string> reported;  // by their ids
    RoutineHandle reporting;
};

}  // namespace Mistvale::IAP
