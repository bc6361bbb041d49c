// The SDK's demo: every page stands in the menu, and its buttons tell what the service says, or that it is gone.
#include <thread>

#include "devtools/debug_canvas/banner_ad_debug_display.h"
#include "devtools/debugging_ui.h"
#include "devtools/game_server/game_server_web_test.h"
#include "devtools/sdk_demo/modal.h"
#include "devtools/sdk_demo/test_manager.h"
#include "engine/data/paths.h"
#include "engine/net/web.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "scenes/devtools/test_scenes.h"
#include "sdk/ads/iaa.h"
#include "sdk/debugging_features.h"
#include "sdk/desktop_implementation.h"
#include "sdk/endpoints.h"
#include "sdk/host/sidebar_guide.h"
#include "sdk/mv.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/test_payment.h"
#include "sdk/publishing/loading_overlay.h"
#include "sdk/secrets.h"
#include "service/match_server.h"
#include "service/stand_in.h"
#include "tests/scenes/player.h"
#include "ui/pop_up.h"

using namespace Mistvale;
using Demo::Panel;
using Demo::Row;
using Demo::TestManager;
using Impl::DesktopImplementation;

namespace {

class SdkDemo : public PlayerTest {
protected:
    SdkDemo() {
        Endpoints::SetBase("http://127.0.0.1:" + std::to_string(service.Start()));
        DesktopImplementation::setClipboard = [this](const std::string& text) { clipboard = text; };
        DesktopImplementation::getClipboard = [this] { return clipboard; };
    }
    ~SdkDemo() override {
        *IAA::IAA::IsDebugging = false;
        DesktopImplementation::setClipboard = {};
        DesktopImplementation::getClipboard = {};
        Frame::Reset();
        RestartProcess();
    }
    void SetUp() override {
        TestScene::Find("sdk").Define();
        Scene::Load("sdk");
        Play(0.1);
    }
    void TearDown() override { Web::Finish(1); }

    template <class Condition>
    static bool PlayUntil(Condition condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            Application::RunFrames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    static Ref<SceneObject> Entries() { return TestManager::Instance->menuContainer; }
    static bool AreAllReady() {
        return PlayUntil([] { return Entries()->ChildCount() == 23; });
    }
    static void Open(const std::string& page) {
        TestManager::Instance->OnMenuButtonClick();
        Entries()->Child(page)->Get<Button>()->onClick();
        Play(0.1);
    }
    static Ref<Row> RowOf(const std::string& title) {
        auto row = TestManager::Instance->testContainer->GetInChildren<Panel>()->layout->Child(title);
        return row ? row->Get<Row>() : nullptr;
    }
    static std::string ContentOf(const std::string& title) { return RowOf(title)->content->Text(); }
    static void Press(const std::string& row, const std::string& button) {
        RowOf(row)->Object()->Child(button)->Get<Button>()->onClick();
    }
    // What a row shows once its answer has come.
    static std::string Answer(const std::string& row, const std::string& button) {
        Press(row, button);
        EXPECT_TRUE(PlayUntil([&] { return !ContentOf(row).empty(); })) << row << ": " << button;
        return ContentOf(row);
    }

    // What lies over the page, until it is confirmed.
    std::string Told() {
        auto modal = SceneObject::Find<Demo::Modal>();
        if (!modal) return "";
        KeepShot("sdk_demo_told");
        Tap({0, -133});
        EXPECT_FALSE(modal->Object()->IsActive());
        return modal->title->Text() + ": " + modal->message->Text();
    }

    StandIn service{Paths::UserData() / "service"};
    std::string clipboard;
};

TEST_F(SdkDemo, ShowsOnePageAtATime) {
    ASSERT_TRUE(AreAllReady());
    auto pages = [] { return TestManager::Instance->testContainer->GetAllInChildren<Panel>().size(); };
    EXPECT_FALSE(TestManager::Instance->menu->IsActive());
    EXPECT_EQ(pages(), 0u);
    Tap({-900, 458});
    EXPECT_TRUE(TestManager::Instance->menu->IsActive());
    KeepShot("sdk_demo_menu");
    for (const auto& entry : Entries()->Children()) {
        Open(entry->name);
        EXPECT_FALSE(TestManager::Instance->menu->IsActive());
        EXPECT_EQ(pages(), 1u);
        EXPECT_TRUE(TestManager::Instance->testContainer->Child(entry->name)->IsActive());
        KeepShot("sdk_demo_" + entry->name);
    }
    EXPECT_THROW(TestManager::Instance->CreateTest("IAP Test"), std::invalid_argument);
}

TEST_F(SdkDemo, TellsWhatTheServiceSays) {
    ASSERT_TRUE(AreAllReady());
    Open("ABTest");
    ASSERT_TRUE(PlayUntil([] { return TestManager::Instance->testContainer->GetAllInChildren<Row>().size() == 4; }));
    EXPECT_EQ(ContentOf("first_pack"), "2");
    EXPECT_EQ(ContentOf("ABGroup1"), "0");
    KeepShot("sdk_demo_groups");

    Open("Cloud Storage Test");
    EXPECT_EQ(Answer("Load", "Test"), "Nothing is stored yet.");
    Answer("Save", "Test");
    EXPECT_EQ(Answer("Save", "Test"), R"({"count":2})");
    EXPECT_EQ(Answer("Load", "Test"), R"({"count":2})");

    Open("Http Test");
    for (const char* method : {"GET", "POST", "PUT", "DELETE"})
        EXPECT_NE(Answer("Request", method).find(R"({"hello":"你好"})"), std::string::npos) << method;
    EXPECT_TRUE(Answer("Signature", "Right Key").starts_with("200 accepted"));
    EXPECT_TRUE(Answer("Signature", "Wrong Key").starts_with("401"));
    EXPECT_TRUE(Answer("Signature", "Unsigned").starts_with("401"));
    KeepShot("sdk_demo_answers");

    Open("Misc Test");
    EXPECT_EQ(Answer("Share Count", "Load"), "daily=0 lifetime=0");
    EXPECT_EQ(Answer("Share", "Test"), "Share succeeded.");
    Press("Enter From Share", "Test");
    EXPECT_TRUE(PlayUntil([&] { return service.Count("POST", "/share-count") == 1; }));
    Press("ClipboardData", "Set");
    EXPECT_EQ(Answer("ClipboardData", "Get"), MV::Platform().OpenId.Get());
    Press("Toast", "Show");
    Play(0.4);
    KeepShot("sdk_demo_toast");

    Open("NetworkDateTimeTest");
    // A second may begin between the picture and the question.
    EXPECT_TRUE(
        PlayUntil([] { return ContentOf("DateTime Now") == NetworkDateTime::Now().Text("MM/dd/yyyy HH:mm:ss"); }));
}

TEST_F(SdkDemo, SendsEventsAndSettings) {
    ASSERT_TRUE(AreAllReady());
    Open("Analytics Test");
    ASSERT_TRUE(PlayUntil([] { return ContentOf("Waiting Events") == "0"; }));
    EXPECT_NE(ContentOf("BaseUrl").find(MV::Player().openId), std::string::npos);
    KeepShot("sdk_demo_analytics");
    const int before = service.Count("GET", "/logstores/");
    Press("Add 20 Events", "Test");
    Play(0.02);
    EXPECT_EQ(ContentOf("Waiting Events"), "20");
    EXPECT_TRUE(PlayUntil([&] { return service.Count("GET", "/logstores/") == before + 20; }));
    Press("Project Group", "DevOnly");
    Press("Add 20 Events", "Test");
    EXPECT_TRUE(PlayUntil([&] { return service.Count("GET", "/logstores/test_log1/") == 20; }));

    Open("Remote Config Test");
    const std::string builtIn = ContentOf("SaveCloudCooldown");
    EXPECT_NE(Answer("Load", "Test").find("built in"), std::string::npos);
    EXPECT_EQ(ContentOf("SaveCloudCooldown"), builtIn);
}

TEST_F(SdkDemo, BuysWatchesAndRedeems) {
    ASSERT_TRUE(AreAllReady());
    auto window = [] { return SceneObject::Find<IAP::TestPayment>(); };
    Open("IAP Test");
    Press("Purchase", "Test");
    ASSERT_TRUE(PlayUntil([&] { return bool(window()); }));
    Play(0.5);
    KeepShot("sdk_demo_payment");
    window()->Cancel();
    ASSERT_TRUE(PlayUntil([] { return !ContentOf("Purchase").empty(); }));
    EXPECT_EQ(ContentOf("Purchase"), "Purchase failed with error code: UserCancelled");
    EXPECT_EQ(Told(), "Purchase Failed: " + ContentOf("Purchase"));
    // Paid, but the answer is lost: the order stays with the service.
    Press("Purchase", "Test");
    ASSERT_TRUE(PlayUntil([&] { return bool(window()); }));
    service.SetFault(StandIn::Fault::LostAnswer);
    window()->Confirm();
    ASSERT_TRUE(PlayUntil([&] { return window()->trouble->Object()->IsActive(); }));
    service.SetFault(StandIn::Fault::None);
    window()->Cancel();
    ASSERT_TRUE(PlayUntil([] { return !ContentOf("Purchase").empty(); }));
    EXPECT_EQ(Told(), "Purchase Failed: " + ContentOf("Purchase"));
    for (int time = 0; time < 2; ++time) EXPECT_TRUE(Answer("Load Paid Orders", "Test").starts_with("1 "));
    EXPECT_EQ(TestManager::Instance->testContainer->GetAllInChildren<Row>().size(), 4u);
    KeepShot("sdk_demo_orders");

    Open("IAA Test");
    EXPECT_EQ(Answer("What is there", "Look"), "Nothing yet.");
    *MV::ShouldRemoveAds = true;
    for (const char* label : {"激励5", "激励5", "激励1", "激励2", "激励3", "激励1", "激励4"})
        EXPECT_EQ(Answer("Rewarded Video Ad", "Show"), std::string(label) + ": did it finish playing? Yes!");
    EXPECT_EQ(Told(), "Rewarded Video Ad Closed: Rewarded video ad closed, did it finish playing? Yes!");
    *MV::ShouldRemoveAds = false;
    Press("Rewarded Video Ad", "Show");
    Play(1);
    KeepShot("sdk_demo_video");
    Tap({990, 458});
    EXPECT_TRUE(ContentOf("Rewarded Video Ad").ends_with("No"));
    EXPECT_TRUE(Told().ends_with("No"));
    Press("What is there", "Look");
    EXPECT_EQ(ContentOf("What is there"), "rewarded video");

    Open("Redeem Test");
    RowOf("Code")->GetInChildren<InputField>()->SetText("WELCOME");
    EXPECT_EQ(Answer("Code", "Redeem"), "Coin x500  Gems x20  ");
    KeepShot("sdk_demo_code");
}

// A press on the buttons that lie over the page.
void PressOn(const char* screen, const char* button) {
    for (const auto& pressed : SceneObject::FindAll<Button>())
        if (pressed->Object()->name == button && pressed->GetInParents<Canvas>()->Object()->name == screen)
            return pressed->onClick();
    ADD_FAILURE() << screen << " shows no " << button;
}

TEST_F(SdkDemo, PutsPlaceholdersWhereAdvertisementsWouldBe) {
    ASSERT_TRUE(AreAllReady());
    Open("IAA Test");
    for (const char* row : {"Banner Ad", "Custom Ad - one"})
        EXPECT_EQ(Answer(row, "Show"), "There is none. \"Debugging\" shows placeholders.");
    Play(0.1);
    KeepShot("sdk_demo_no_banner");
    Answer("Debugging", "Enable");
    for (auto [button, words] : {std::pair{"Complete", "Yes!"}, {"Cancel", "No"}}) {
        Press("Rewarded Video Ad", "Show");
        Play(0.1);
        KeepShot("sdk_demo_placeholder");
        PressOn("Rewarded video placeholder", button);
        EXPECT_TRUE(ContentOf("Rewarded Video Ad").ends_with(words));
    }
    for (const char* count : {"Watched 1", "Watched 2"}) {
        Press("Counted Video Ad", "Show");
        PressOn("Rewarded video placeholder", "Complete");
        EXPECT_EQ(ContentOf("Counted Video Ad"), count);
    }
    Press("Interstitial Ad", "Show");
    Press("Rewarded Video Ad", "Show");
    PressOn("Interstitial placeholder", "Close");
    EXPECT_EQ(ContentOf("Interstitial Ad"), "Interstitial Ad Closed");
    EXPECT_EQ(Told(), "Interstitial Ad Closed: Interstitial Ad Closed");
    EXPECT_EQ(ContentOf("Rewarded Video Ad"), "") << "nobody sees two at once";

    for (const char* row : {"Banner Ad", "Custom Ad - one", "Custom Ad - shelf"}) Press(row, "Show");
    Play(0.1);
    KeepShot("sdk_demo_banner");
    const auto banner = SceneObject::Find<DebugCanvas::BannerAdDebugDisplay>();
    Press("Banner Placeholder", "300 wide");
    EXPECT_EQ(banner->Height(), 104);
    banner->SetWidth(1000);
    EXPECT_EQ(banner->Width(), 844) << "no wider than the screen";
    banner->SetStyle(-10, 0, 1000, 10);
    EXPECT_EQ(banner->Width(), 1000) << "unless it is meant so";
    Press("Banner Ad", "Hide");
    Press("Custom Ad - wall", "Show");
    Play(0.1);
    KeepShot("sdk_demo_wall");
    IAA::IAA::HideAllCustomAds();
    EXPECT_EQ(SceneObject::FindAll<DebugCanvas::AdDebugDisplay>().size(), 0u);

    Answer("Debugging", "Disable");
    Press("Interstitial Ad", "Show");
    Play(1);
    KeepShot("sdk_demo_interstitial");
    Tap({990, 458});
    EXPECT_EQ(ContentOf("Interstitial Ad"), "Interstitial Ad Closed");
}

TEST_F(SdkDemo, TellsWhomAnAdvertisementHasBrought) {
    ASSERT_TRUE(AreAllReady());
    Open("IAP Tracking Test");
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Answer("Track Register", "Test"), "The service knows the player.");
    EXPECT_EQ(service.Count("POST", "/attribution/"), 1);
    for (const char* count : {"1", "2"}) EXPECT_EQ(Answer("Kept Orders", "Add"), count);
    Open("IAA Tracking Test");
    EXPECT_EQ(Answer("Attribution", "Report"), "The service thanks the advertisement.");
    Open("GravityEngine Test");
    Press("Track Order", "Test");
    EXPECT_EQ(ContentOf("The vendor hears"), R"(TrackOrder {"productId":"dummy-product-id"})");
    Press("Track EnterGame", "Test");
    EXPECT_EQ(ContentOf("The vendor hears"), "StartGame {}");
    Open("Misc Test");
    Press("Share", "Test");
    Open("GravityEngine Test");
    EXPECT_EQ(ContentOf("The vendor hears"), R"(Utilities {"event":"分享","type":"成功"})");
}

TEST_F(SdkDemo, BringsFilesRecordsAndOrders) {
    ASSERT_TRUE(AreAllReady());
    Open("Downloads Test");
    for (const char* row : {"Audio Clip", "Missing File"}) {
        Press(row, "Load");
        EXPECT_TRUE(SceneObject::Find<LoadingUI>()) << row;
        EXPECT_TRUE(PlayUntil([=] { return !ContentOf(row).empty(); })) << row;
        EXPECT_FALSE(SceneObject::Find<LoadingUI>()) << row;
    }
    EXPECT_TRUE(ContentOf("Audio Clip").ends_with(" seconds"));
    Open("Order Test");
    EXPECT_TRUE(Answer("Create Order", "Test").starts_with("Order "));
    Open("Save Record Test");
    auto message = RowOf("Message")->GetInChildren<InputField>();
    message->SetText("你好");
    EXPECT_EQ(Answer("Message", "Save"), "Saved");
    message->SetText("");
    EXPECT_EQ(Answer("Message", "Load"), "Save no. 1");
    EXPECT_EQ(message->Text(), "你好");
}

TEST_F(SdkDemo, KnowsWhatHostsWouldDo) {
    ASSERT_TRUE(AreAllReady());
    Open("Host Widgets Test");
    EXPECT_EQ(Answer("Game Club Data", "Decrypt"), "3 deeds in the club");
    EXPECT_TRUE(RowOf("Only Without A Host")->Object()->IsActive());
    EXPECT_FALSE(RowOf("Only At Wx")->Object()->IsActive());
    Press("Sidebar Guide", "Show");
    Play(0.1);
    KeepShot("sdk_demo_sidebar");
    PressOn("Sidebar guide", "To the sidebar");
    EXPECT_FALSE(SceneObject::Find<SidebarGuide>());
    Open("Subscribe Message Test");
    EXPECT_EQ(Answer("IsSubscribed", "Test"), "False");
    EXPECT_EQ(Answer("Subscribe", "Test"), "Subscribed");
    EXPECT_EQ(Answer("IsSubscribed", "Test"), "True");
}

TEST_F(SdkDemo, MeetsOthersOnTheMatchServer) {
    ASSERT_TRUE(AreAllReady());
    MatchServer matches(Secret("match server", 14));
    auto test = SceneObject::Find<GameServerWebTest>();
    test->serverIp = "127.0.0.1:" + std::to_string(matches.Start(0));
    test->OnStarted();
    Open("Game Server");
    EXPECT_EQ(Answer("Connect", "Test"), "Nobody has signed in yet");
    EXPECT_EQ(TakeErrors().size(), 1u);
    for (const char* step : {"Authenticate", "Connect", "Create Match", "Send Message"})
        EXPECT_EQ(Answer(step, "Test"), "Done");
    KeepShot("sdk_demo_match");
}

TEST_F(SdkDemo, BeginsAnewAsADeveloperWished) {
    ASSERT_TRUE(AreAllReady());
    Preferences::Device().SetString("something", "old");
    PressOn("Debugging", "Debug");
    Play(0.1);
    KeepShot("sdk_demo_debugging");
    PressOn("SDK panel", "Next start: forget everything");
    DebuggingFeatures::Run();
    EXPECT_FALSE(Preferences::Device().Has("something"));
    Preferences::Device().SetString("something", "new");
    SceneObject::Find<DebuggingUI>()->mistId->SetText("summer");
    PressOn("SDK panel", "Next start: come from it");
    DebuggingFeatures::Run();
    EXPECT_EQ(*DebuggingFeatures::DebuggingMistId, "summer");
    DebuggingFeatures::Run();
    EXPECT_EQ(*DebuggingFeatures::DebuggingMistId, "");
    EXPECT_TRUE(Preferences::Device().Has("something"));
}

TEST_F(SdkDemo, OpensTheNews) {
    ASSERT_TRUE(AreAllReady());
    Open("Notice Test");
    EXPECT_EQ(Answer("Game Notice", "Load"), "There is none.");
    Press("Game Notice", "Show");
    EXPECT_TRUE(SceneObject::Find<PopUp>()->isOpen);
    Play(0.5);
    KeepShot("sdk_demo_news");
}

class SdkDemoAlone : public SdkDemo {
protected:
    void SetUp() override {
        service.Stop();
        SdkDemo::SetUp();
    }
};

TEST_F(SdkDemoAlone, SaysThatTheServiceIsGone) {
    ASSERT_TRUE(AreAllReady());
    Open("Cloud Storage Test");
    EXPECT_EQ(Answer("Save", "Test"), "Fail");
    EXPECT_EQ(Answer("Load", "Test"), "Fail");
    Open("Http Test");
    EXPECT_TRUE(Answer("Request", "POST").starts_with("Network error"));
    EXPECT_TRUE(Answer("Signature", "Right Key").starts_with("Network error"));
    KeepShot("sdk_demo_alone");
    Open("IAP Test");
    EXPECT_EQ(Answer("Purchase", "Test"), "Purchase failed with error code: Unknown");
    EXPECT_EQ(Answer("Load Paid Orders", "Test"), "Nobody answers");
    Open("Misc Test");
    EXPECT_EQ(Answer("Share Count", "Load"), "Failed to get share count.");
    Open("Notice Test");
    EXPECT_EQ(Answer("Game Notice", "Load"), "There is none.");
    Open("Remote Config Test");
    EXPECT_NE(Answer("Load", "Test").find("built in"), std::string::npos);
    for (const auto& entry : Entries()->Children()) {
        Open(entry->name);
        EXPECT_GT(TestManager::Instance->testContainer->GetAllInChildren<Row>().size(), 0u) << entry->name;
    }
}

}  // namespace
