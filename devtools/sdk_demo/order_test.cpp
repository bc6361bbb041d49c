#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/api_response.h"
#include "sdk/endpoints.h"
#include "sdk/http.h"
#include "sdk/payments/iap.h"

namespace Mistvale::Demo {

void OrderTest::CreateTest() {
    auto row = TestManager::Instance->CreateTest("Order Test")->AddRow("Create Order");
    row->AddButton("Test", [this, row] { Create(row); });
}

Task<> OrderTest::Create(Ref<Row> row) {
    const CloudStorage::Player player = MV::Player();
    const Json payload(
        Json::Object{{"appId", player.appId}, {"openId", player.openId}, {"productId", "dummy-product"}});
    const auto reply = co_await Http::Post<ApiResponse<IAP::Order>>(Endpoints::Base() + "/wx/payment/order",
                                                                    Http::HeadersJson, payload.Text());
    const bool isMade = reply.data && reply.data->errCode == 0 && reply.data->data;
    row->SetContent(isMade ? "Order " + reply.data->data->id : "Failed to create order: " + reply.error.value_or(""));
}

}  // namespace Mistvale::Demo
