#include "devtools/sdk_demo/feature_tests.h"
#include "home/store/platform/redeem_canvas.h"

namespace Mistvale::Demo {

void RedeemTest::CreateTest() {
    auto row = TestManager::Instance->CreateTest("Redeem Test")->AddRow("Code");
    auto canvas = row->Object()->Add<Redeem::RedeemCanvas>();
    canvas->RedeemInputField = row->AddField();
    canvas->confirmButton = row->AddButton("Redeem", [canvas] { canvas->ClickConfirm(); });
    canvas->SetSubmitCallback([row](const std::vector<Redeem::RedeemProduct>& products) {
        std::string words;
        for (const auto& product : products) words += product.product + " x" + std::to_string(product.number) + "  ";
        if (row) row->SetContent(words);
    });
}

}  // namespace Mistvale::Demo
