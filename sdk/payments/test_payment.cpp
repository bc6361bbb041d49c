#include "sdk/payments/test_payment.h"

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/object/scene_object.h"
#include "engine/ui/label.h"
#include "sdk/payments/payment_service.h"

namespace Mistvale::IAP {

Task<PayResult> TestPayment::Pay(PreparedOrder order) {
    orderId = order.prepayId;
    productName->SetText(Quillon::Distribution::Localization::GetTranslation(order.productName));
    price->SetText(Format("￥{0:F2}", order.amount / 100.0));
    trouble->Object()->SetActive(false);
    Show(false);
    co_await Until([this] { return result.has_value(); });
    co_return *result;
}

void TestPayment::Confirm() {
    if (!result && buttons->IsActive()) TellService();
}

void TestPayment::Cancel() {
    if (!result && buttons->IsActive()) result = resultOfCancel;
}

Task<> TestPayment::TellService() {
    trouble->Object()->SetActive(false);
    Show(true);
    bool isPaid = co_await PaymentService::PayForTest(orderId);
    if (isPaid) {
        result = PayResult::Ok;
        co_return;
    }
    // The answer alone may have been lost: who gives up now has perhaps paid.
    resultOfCancel = PayResult::Unanswered;
    trouble->Object()->SetActive(true);
    Show(false);
}

void TestPayment::Show(bool isWaiting) {
    buttons->SetActive(!isWaiting);
    waiting->SetActive(isWaiting);
}

}  // namespace Mistvale::IAP
