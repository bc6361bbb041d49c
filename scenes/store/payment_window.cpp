#include "scenes/store/payment_window.h"

#include "home/store/iap/mv_iap_controller.h"
#include "scenes/kit/ui.h"
#include "sdk/payments/test_payment.h"
#include "ui/motion/pop_in_on_enable.h"

using Mistvale::IAP::TestPayment;

namespace {

Made<Label> AddLine(Ui parent, const char* text, float size, float y, float height) {
    return parent.Text(text, size).Hang(0.5f, 1).At(0, y).Size(900, height).Shrink(24);
}

void AddProduct(Ui window, TestPayment& payment) {
    auto card = window.Panel("Product", Look::Card).Hang(0.5f, 1).At(0, -136).Size(960, 270).Untouchable();
    card.Picture("icons/gift").Hang(0, 0.5f).At(36, 8).Size(190, 190).Untouchable();
    payment.productName = card.Text("", 56).Hang(1, 1).At(-36, -30).Size(660, 84).Shrink(28);
    payment.price = card.Text("", 96).Hang(1, 0).At(-36, 34).Size(660, 120).Colour(Palette::Coins);
}

void AddButtons(Ui window, Ref<TestPayment> payment) {
    auto row = window.Box("Buttons").Hang(0.5f, 0).At(0, 44).Size(960, 140);
    payment->buttons = row.Object();
    row.Button(Words("generic_cancel"), Look::Secondary)
        .Hang(0, 0.5f)
        .Size(400, 136)
        .OnClick(payment, &TestPayment::Cancel)
        .LeadsOut();
    row.Button(Words("payment_pay"), Look::Primary)
        .Hang(1, 0.5f)
        .Size(500, 136)
        .OnClick(payment, &TestPayment::Confirm);

    auto waiting = window.Box("Waiting").Hang(0.5f, 0).At(0, 44).Size(960, 140);
    payment->waiting = waiting.Hidden().Object();
    waiting.Picture("icons/retry").At(-230, 0).Size(110, 110).Spin(-360);
    waiting.Text(Words("payment_waiting"), 52).At(70, 0).Size(460, 100);
}

Ref<Mistvale::IAP::PaymentApp> MakePaymentWindow() {
    Ui screen = Ui::Screen("Payment", Sheet::Payment);
    auto payment = screen.Add<TestPayment>();
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.88f));
    auto window = screen.Panel("Window").Size(1080, 750);
    window.Add<PopInOnEnable>();
    window.Title(Words("payment_title"));
    AddProduct(window, *payment);
    AddLine(window, Words("payment_words").c_str(), 44, -424, 66);
    payment->trouble = AddLine(window, Words("payment_trouble").c_str(), 44, -488, 60).Colour(Palette::Danger);
    AddButtons(window, payment);
    return payment;
}

}  // namespace

void AddPayments() {
    SceneObject::Create("Purchases")->Add<MVIAPController>();
    Mistvale::IAP::PaymentApp::make = MakePaymentWindow;
}
