#include "devtools/sdk_demo/feature_tests.h"
#include "engine/base/format.h"
#include "sdk/host/ios_services.h"
#include "sdk/host/mini_game_safe_area.h"
#include "sdk/host/platform_adapt.h"
#include "sdk/host/sidebar_guide.h"
#include "sdk/host/wx_game_club_data.h"

namespace Mistvale::Demo {
namespace {

// {"watermark":{"timestamp":1,"appid":"castles"},"dataList":[{"dataType":{"type":1},"value":3}]}
constexpr const char *sessionKey = "YSBrZXkgZm9yIGNhc3RsZQ==", *iv = "d2hlcmUgaXQgc3RhcnRzLg==";
constexpr const char* clubData =
    "b7wUgx+pKWIoHx2q+V7uhcaNmWfxq9LdODmydU7eptQ2S/Q5sUT7KtIamZWg6xrvoYMBHXfvomKS2daLjaqXHH2/"
    "5mrYP4dVNySSXRAde361vl3prY2SHrHunsp2TniK";

std::string ClubData() {
    const auto text = WxGameClubData::DecryptData(clubData, sessionKey, iv);
    return text ? Format("{0} deeds in the club", FromText<WxClubJsonData>(*text).dataList.at(0).value) : "Locked";
}

// Whether something that belongs to these platforms would be seen.
void AddPlatform(Panel& page, const char* title, MinigamePlatform platform, SystemOS os) {
    auto row = page.AddRow(title, "It is seen here.");
    row->Object()->Add<PlatformAdapt>()->ActivePlatforms = {{platform, os}};
}

}  // namespace

void HostWidgetsTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Host Widgets Test");
    page->AddRow("Sidebar Guide")->AddButton("Show", [this] { guide->Show(); });
    const Rect safe = Feedback::MiniGameSafeArea::GetSafeArea();
    page->AddRow("Safe Area", Format("{0} * {1}", safe.width, safe.height));
    AddPlatform(*page, "Only Without A Host", MinigamePlatform::None, SystemOS::All);
    AddPlatform(*page, "Only At Wx", MinigamePlatform::Wx, SystemOS::All);
    auto club = page->AddRow("Game Club Data");
    club->AddButton("Decrypt", [club] { club->SetContent(ClubData()); });
    auto center = page->AddRow("Game Center");
    center->AddButton("Sign In",
                      [center] { center->SetContent(GameCenterPlugin::GameCenterNative::Authenticate().second); });
    auto review = page->AddRow("iOS Review");
    review->AddButton("Show", IOSManager::ShowReviewOnce);
    auto device = page->AddRow("Device Id");
    device->AddButton("Get", [device] { device->SetContent(IOSManager::GetIOSDeviceId()); });
    auto user = page->AddRow("User Id");
    user->AddButton("Get", [user] { IOSManager::GetUserID([user](const std::string& id) { user->SetContent(id); }); });
}

}  // namespace Mistvale::Demo
