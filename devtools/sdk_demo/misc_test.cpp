#include "devtools/sdk_demo/feature_tests.h"
#include "engine/base/format.h"

namespace Mistvale::Demo {

void MiscTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Misc Test");
    auto share = page->AddRow("Share"), shares = page->AddRow("Share Count");
    share->AddButton("Test", [share] {
        MV::Platform().Share(
            "", "Test Share", "", "", "", [share] { share->SetContent("Share succeeded."); },
            [share] { share->SetContent("Share failed."); });
    });
    shares->AddButton("Load", [this, shares] { CountShares(shares); });
    page->AddRow("Toast")->AddButton("Show", [] { MV::Platform().ShowToast("Test message toast."); });

    auto clipboard = page->AddRow("ClipboardData");
    clipboard->AddButton("Set", [] {
        MV::Platform().RequirePrivacyAuthorize([] { MV::Platform().SetClipboardData(MV::Platform().OpenId.Get()); },
                                               {});
    });
    clipboard->AddButton("Get", [clipboard] {
        MV::Platform().RequirePrivacyAuthorize(
            [clipboard] { clipboard->SetContent(MV::Platform().GetClipboardData()); }, {});
    });
}

Task<> MiscTest::CountShares(Ref<Row> row) {
    auto& platform = MV::Platform();
    const bool isKnown = co_await platform.GetShareCount();
    row->SetContent(isKnown ? Format("daily={0} lifetime={1}", platform.DailyShareCount, platform.LifeTimeShareCount)
                            : "Failed to get share count.");
}

}  // namespace Mistvale::Demo
