#include "sdk/payments/iap.h"

#include "devtools/sdk_demo/feature_tests.h"
#include "devtools/sdk_demo/modal.h"
#include "engine/base/format.h"
#include "sdk/publishing/loading_overlay.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* product = "ravelok.ceshi";  // which brings nothing

}  // namespace

void IapTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("IAP Test");
    auto purchase = page->AddRow("Purchase"), subsidy = page->AddRow("Load Subsidy");
    auto orders = page->AddRow("Load Paid Orders");
    purchase->AddButton("Test", [this, purchase] { Purchase(purchase); });
    subsidy->AddButton("Test", [subsidy] {
        IAP::IAP::LoadSubsidy([subsidy] {
            subsidy->SetContent(Format("{0} levels: 600 becomes {1}. Mini pay: {2}", IAP::IAP::Subsidies().size(),
                                       IAP::IAP::GetSubsidyAfterMoneyByMoney(600), IAP::IAP::SupportZephraMiniPay()));
        });
    });
    orders->AddButton("Test", [this, page, orders] { ListPaidOrders(page, orders); });
}

Task<> IapTest::Purchase(Ref<Row> row) {
    LoadingUI::ShowLoading();
    std::string title = "Purchase Succeeded", outcome;
    try {
        const std::string id = co_await IAP::IAP::PurchaseProductAsync(product, "test", false);
        outcome = "You have purchased " + id + " successfully";
    } catch (const std::exception& failure) {
        title = "Purchase Failed";
        outcome = failure.what();
    }
    LoadingUI::HideLoading();
    row->SetContent(outcome);
    Modal::Instance->Show(title, outcome);
}

Task<> IapTest::ListPaidOrders(Ref<Panel> page, Ref<Row> row) {
    co_await IAP::IAP::LoadPaidOrdersAsync();
    page->RemoveRowsBelow(row);
    if (!IAP::IAP::ArePaidOrdersKnown()) co_return row->SetContent("Nobody answers");
    row->SetContent(std::to_string(IAP::IAP::PaidOrders().size()) + " paid, and never handed over");
    for (const IAP::Order& order : IAP::IAP::PaidOrders()) page->AddRow(order.productId, "Order-" + order.id);
}

}  // namespace Mistvale::Demo
