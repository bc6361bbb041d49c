#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/analytics/analytics.h"

namespace Mistvale::Demo {

using GravityEngine::Gravity;

// The page itself is the vendor, as long as it stands.
void GravityEngineTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("GravityEngine Test");
    auto heard = page->AddRow("The vendor hears");
    Gravity::vendor = [heard](const std::string& operation, const std::string& event, const Json::Object& properties) {
        if (heard) heard->SetContent((event.empty() ? operation : event) + " " + Json(properties).Text());
    };
    page->AddRow("Track RV Show")->AddButton("Test", [] { Gravity::TrackWechatAdShow("recess", "test"); });
    page->AddRow("Track Order")->AddButton("Test", [] { Gravity::TrackOrder({{"productId", "dummy-product-id"}}); });
    page->AddRow("Track EnterGame")->AddButton("Test", Analytics::LogGameStart);
    page->AddRow("Track PlayGuide")->AddButton("Test", [] {
        for (int step = 1; step <= 5; ++step) Analytics::LogUserGuide("步骤" + std::to_string(step), step);
    });
    page->AddRow("Track Utilities")->AddButton("Test", [] {
        for (const char* type : {"进入", "领取"}) Analytics::LogUtilities("侧边栏", type);
        for (const char* type : {"点击", "成功", "领取", "进入"}) Analytics::LogUtilities("加桌", type);
    });
    auto lists = page->AddRow("User's Lists"), numbers = page->AddRow("User's Numbers"), user = page->AddRow("User");
    const Json::Object friends{{"friends", Json::Array{"Ann"}}};
    lists->AddButton("Append", [friends] { Gravity::UserAttributeAppend(friends); });
    lists->AddButton("Append New", [friends] { Gravity::UserAttributeUniqAppend(friends); });
    numbers->AddButton("Max", [] { Gravity::UserAttributeNumberMax("best_score", 7); });
    numbers->AddButton("Min", [] { Gravity::UserAttributeNumberMin("best_time", 7); });
    user->AddButton("Unset", [] { Gravity::UserAttributeUnset("best_time"); });
    user->AddButton("Delete", Gravity::UserAttributeDelete);
}

GravityEngineTest::~GravityEngineTest() { Gravity::vendor = nullptr; }

}  // namespace Mistvale::Demo
