#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/host/wx_subscribe_button.h"

namespace Mistvale::Demo {

void SubscribeMessageTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Subscribe Message Test");
    auto subscribed = page->AddRow("IsSubscribed");
    auto row = page->AddRow("Subscribe");
    auto subscribe = row->Object()->Add<WxSubscribeButton>();
    subscribe->templateIds = {"test"};
    subscribe->SetSubscribeAction(
        [row](bool isSubscribed) { row->SetContent(isSubscribed ? "Subscribed" : "Refused"); });
    row->AddButton("Test", [subscribe] { subscribe->Subscribe(); });
    subscribed->AddButton("Test", [subscribed] {
        subscribed->SetContent(MV::Platform().IsMessageSubscribed({"test"}) ? "True" : "False");
    });
}

}  // namespace Mistvale::Demo
