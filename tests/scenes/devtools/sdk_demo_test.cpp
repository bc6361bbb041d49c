// The SDK's demo: every page stands in the menu, and its buttons tell what the service says, or that it is gone.
#include <thread>

#include "devtools/sdk_demo/test_manager.h"
#include "engine/data/paths.h"
#include "engine/net/web.h"
#include "engine/ui/controls.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "scenes/devtools/sdk_demo_scene.h"
#include "sdk/ads/iaa.h"
#include "sdk/desktop_implementation.h"
#include "sdk/endpoints.h"
#include "sdk/mv.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/test_payment.h"
#include "sdk/secrets.h"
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
        DefineSdkDemo();
        Scene::Load("SdkDemo");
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
        return PlayUntil([] { return Entries()->ChildCount() == 12; });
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
    Press("ClipboardData", "Set");
    EXPECT_EQ(Answer("ClipboardData", "Get"), MV::Platform().OpenId.Get());
    Press("Toast", "Show");
    Play(0.4);
    KeepShot("sdk_demo_toast");

    Open("NetworkDateTimeTest");
    EXPECT_EQ(ContentOf("DateTime Now"), NetworkDateTime::Now().Text("MM/dd/yyyy HH:mm:ss"));
}

TEST_F(SdkDemo, SendsEventsAndSettings) {
    ASSERT_TRUE(AreAllReady());
    Open("Analytics Test");
    ASSERT_TRUE(PlayUntil([] { return ContentOf("Waiting Events") == "0"; }));
    const int before = service.Count("GET", "/logstores/");
    Press("Add 20 Events", "Test");
    Play(0.02);
    EXPECT_EQ(ContentOf("Waiting Events"), "20");
    EXPECT_TRUE(PlayUntil([&] { return service.Count("GET", "/logstores/") == before + 20; }));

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
    // Paid, but the answer is lost: the order stays with the service.
    Press("Purchase", "Test");
    ASSERT_TRUE(PlayUntil([&] { return bool(window()); }));
    service.SetFault(StandIn::Fault::LostAnswer);
    window()->Confirm();
    ASSERT_TRUE(PlayUntil([&] { return window()->trouble->Object()->IsActive(); }));
    service.SetFault(StandIn::Fault::None);
    window()->Cancel();
    ASSERT_TRUE(PlayUntil([] { return !ContentOf("Purchase").empty(); }));
    for (int time = 0; time < 2; ++time) EXPECT_TRUE(Answer("Load Paid Orders", "Test").starts_with("1 "));
    EXPECT_EQ(TestManager::Instance->testContainer->GetAllInChildren<Row>().size(), 3u);
    KeepShot("sdk_demo_orders");

    Open("IAA Test");
    Answer("Debugging", "Enable");
    for (const char* label : {"激励5", "激励5", "激励1", "激励2", "激励3", "激励1", "激励4"})
        EXPECT_EQ(Answer("Rewarded Video Ad", "Show"), std::string(label) + ": did it finish playing? Yes!");
    Answer("Debugging", "Disable");
    Press("Rewarded Video Ad", "Show");
    Play(1);
    KeepShot("sdk_demo_video");
    Tap({990, 458});
    EXPECT_TRUE(ContentOf("Rewarded Video Ad").ends_with("No"));

    Open("Redeem Test");
    RowOf("Code")->GetInChildren<InputField>()->SetText("WELCOME");
    EXPECT_EQ(Answer("Code", "Redeem"), "Coin x500  Gems x20  ");
    KeepShot("sdk_demo_code");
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
    EXPECT_TRUE(Answer("Load Paid Orders", "Test").starts_with("0 "));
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
