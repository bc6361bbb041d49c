#pragma once
#include <functional>

#include "engine/object/task.h"

namespace Mistvale::IAP {

// An order that the service has prepared, so that somebody can take the money for it.
struct PreparedOrder {
    std::string appId, prepayId, productName;
    int amount = 0;  // in hundredths of a yuan

    static void Fields(auto& field) {
        using P = PreparedOrder;
        field("appId", &P::appId)("prepayId", &P::prepayId)("productName", &P::productName)("amount", &P::amount);
    }
};

// Unanswered: nobody knows whether the money is gone.
enum class PayResult { Ok = 0, Failed = -1, Cancelled = -2, Unanswered = -3 };

// Takes the money for one order and tells the payment service.
class PaymentApp : public Component {
public:
    // Makes one of this device's kind. Set by the scene.
    static inline std::function<Ref<PaymentApp>()> make;

    virtual Task<PayResult> Pay(PreparedOrder order) = 0;
};

}  // namespace Mistvale::IAP
