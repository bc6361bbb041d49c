#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/test_order.h"
#include "sdk/analytics/tracking.h"

namespace Mistvale::Demo {

void IapTrackingTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("IAP Tracking Test");
    auto activation = page->AddRow("Track Activation"), registration = page->AddRow("Track Register");
    auto order = page->AddRow("Track Order");
    activation->AddButton("Test", [activation] {
        IAP::Tracking::TrackActivation();
        activation->SetContent("In the log");
    });
    registration->AddButton("Test", [this, registration] { Register(registration); });
    order->AddButton("Test", [order] {
        IAP::Tracking::TrackOrder(TestOrder());
        order->SetContent("In the log");
    });
    auto kept = page->AddRow("Kept Orders");
    kept->AddButton("Add", [kept] {
        auto orders = IAP::Tracking::LoadOrders();
        orders.push_back(TestOrder());
        IAP::Tracking::SaveOrders(orders);
        kept->SetContent(std::to_string(orders.size()));
    });
}

Task<> IapTrackingTest::Register(Ref<Row> row) {
    const bool isKnown = co_await IAP::Tracking::TrackRegister();
    row->SetContent(isKnown ? "The service knows the player." : "The service has not heard it.");
}

}  // namespace Mistvale::Demo
