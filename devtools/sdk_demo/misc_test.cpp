#include "devtools/sdk_demo/feature_tests.h"
#include "engine/base/format.h"
#include "sdk/host/wx_game_club_button.h"

namespace Mistvale::Demo {
namespace {

constexpr const char* alreadyAdded = "Already added, doing nothing.";

}  // namespace

void MiscTest::CreateTest() {
    auto page = TestManager::Instance->CreateTest("Misc Test");
    auto share = page->AddRow("Share"), shares = page->AddRow("Share Count");
    share->AddButton("Test", [share] {
        MV::Share(
            "Test Share", "test", [share] { share->SetContent("Share succeeded."); },
            [share] { share->SetContent("Share failed."); });
    });
    shares->AddButton("Load", [this, shares] { CountShares(shares); });
    // As if a friend had come by the player's own share, and the player by a friend's.
    page->AddRow("Enter From Share")->AddButton("Test", [] {
        MV::Platform().FromShareQuery = {{"from", "a friend"}};
        MV::Platform().IsFromShare.Enter();
    });
    auto favorite = page->AddRow("Add Favorite"), desktop = page->AddRow("Add Desktop");
    favorite->AddButton("Test", [favorite] {
        auto& platform = MV::Platform();
        if (platform.HasAddedToFavorite()) return favorite->SetContent(alreadyAdded);
        platform.AddToFavorite();
    });
    desktop->AddButton("Test", [desktop] {
        auto& platform = MV::Platform();
        if (platform.HasAddedToDesktop()) return desktop->SetContent(alreadyAdded);
        platform.AddToDesktop();
    });
    auto sidebar = page->AddRow("Sidebar");
    sidebar->AddButton("Test", [sidebar] {
        if (!MV::Platform().IsSideBarUsable()) return sidebar->SetContent("There is none.");
        MV::Platform().NavigateToSideBar();
    });
    auto follow = page->AddRow("Follow");
    follow->AddButton("Test", [follow] {
        MV::Platform().FollowOfficialAccount([follow] { follow->SetContent("Follow official account succeeded."); },
                                             [follow] { follow->SetContent("Follow official account failed."); });
    });
    auto club = page->AddRow("Game Club Button");
    auto clubButton = club->Object()->Add<WxGameClubButton>();
    club->AddButton("Show", [clubButton] { clubButton->Show(); });
    club->AddButton("Hide", [clubButton] { clubButton->Hide(); });
    auto recording = page->AddRow("Recording");
    recording->AddButton("Start", [] { MV::Platform().StartRecording(); });
    recording->AddButton("Stop", [recording] {
        MV::Platform().StopRecording();
        recording->SetContent(Format("{0:F1} seconds", MV::Platform().LastRecordingDuration));
    });
    recording->AddButton("Share", [] { MV::Platform().ShareRecording({}, {}); });
    page->AddRow("Game Center")->AddButton("Open", [] { MV::Platform().NavigateToGameCenter("test"); });
    auto keyboard = page->AddRow("Keyboard");
    keyboard->AddButton("Show", [] { MV::Platform().ShowKeyboard(); });
    keyboard->AddButton("Hide", [] { MV::Platform().HideKeyboard(); });
    page->AddRow("Game Action")->AddButton("Report", [] { MV::Platform().ReportGameAction("test"); });
    page->AddRow("Pull Back")->AddButton("Test", [] { MV::Platform().PullBack(10); });
    page->AddRow("Customer Service")->AddButton("Open", [] { MV::Platform().OpenCustomerService(3); });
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
