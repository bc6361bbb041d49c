#include "sdk/payments/iap.h"

#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/publishing/loading_overlay.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* product = "ravelok.ceshi";  // which brings nothing

}  // namespace

void IapTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("IAP Test");
    auto purchase = page->AddRow("Purchase"), orders = page->AddRow("Load Paid Orders");
    purchase->AddButton("Test", [purchase] { Purchase(purchase); });
    orders->AddButton("Test", [page, orders] { ListPaidOrders(page, orders); });
}

void IapTest::Purchase(Ref<Row> row) {
    auto end = [row](const std::string& words) {
        LoadingUI::HideLoading();
        if (row) row->SetContent(words);
    };
    LoadingUI::ShowLoading();
    IAP::IAP::PurchaseProduct(
        product, "test", false, {}, [end](const std::string& id) { end("You have purchased " + id + " successfully"); },
        [end](IAP::ErrCode code) { end(std::string("Purchase failed with error code: ") + NameOf(code)); });
}

void IapTest::ListPaidOrders(Ref<Panel> page, Ref<Row> row) {
    IAP::IAP::LoadPaidOrders([page, row] {
        if (!page) return;
        page->RemoveRowsBelow(row);
        row->SetContent(std::to_string(IAP::IAP::PaidOrders().size()) + " paid, and never handed over");
        for (const IAP::Order& order : IAP::IAP::PaidOrders()) page->AddRow(order.productId, "Order-" + order.id);
    });
}

}  // namespace Mistvale::Demo
