#include "devtools/sdk_demo/feature_tests.h"
#include "engine/base/format.h"
#include "engine/ui/canvas.h"

namespace Mistvale::Demo {

void SystemInfoTest::CreateTest() {
    const Impl::AbstractImplementation& platform = MV::Platform();
    const Vec2 screen = Canvas::ScreenSize();
    auto page = TestManager::Instance->CreateTest("System Info");
    page->AddRow("Screen Size", Format("{0} * {1}", screen.x, screen.y));
    page->AddRow("AppId", platform.AppId);
    page->AddRow("AppVersion", platform.AppVersion);
    page->AddRow("OpenId", platform.OpenId.Get());
    page->AddRow("UnionId", platform.UnionId.Get());
    page->AddRow("Host Platform", std::string(NameOf(platform.Host)));
    page->AddRow("Env", std::string(NameOf(platform.Env)));
}

}  // namespace Mistvale::Demo
