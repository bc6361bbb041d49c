#pragma once
#include <optional>

#include "sdk/payments/payment_app.h"

class Label;

namespace Mistvale::IAP {

// Takes the place of a payment app on a desktop: a window over the game that shows what is
// bought and what it would cost. The purchase is real but for the money.
class TestPayment : public PaymentApp {
public:
    // Set by the scene.
    Ref<Label> productName, price, trouble;
    Ref<SceneObject> buttons, waiting;  // one of them is seen

    Task<PayResult> Pay(PreparedOrder order) override;
    // For the buttons.
    void Confirm();
    void Cancel();

private:
    Task<> TellService();
    void Show(bool isWaiting);

    std::string orderId;
    std::optional<PayResult> result;
    PayResult resultOfCancel = PayResult::Cancelled;
};

}  // namespace Mistvale::IAP
