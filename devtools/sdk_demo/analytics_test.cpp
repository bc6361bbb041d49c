#include "sdk/analytics/analytics.h"

#include "devtools/sdk_demo/feature_tests.h"
#include "sdk/analytics/remote_message_queue.h"
#include "sdk/remote_config.h"

namespace Mistvale::Demo {
namespace {

// An address as lines can be made of it: who plays stands at its end.
std::string InLines(std::string address) {
    for (size_t next = 0; (next = address.find('&', next)) != std::string::npos; next += 2) address.insert(next, " ");
    return address;
}

}  // namespace

void AnalyticsTest::CreateTest() {
    Analytics::EnableDebugging();
    auto page = TestManager::Instance->CreateTest("Analytics Test");
    address = page->AddRow("BaseUrl");
    ShowAddress();
    Analytics::onBaseUrlChange.Add(this, &AnalyticsTest::ShowAddress);
    waiting = page->AddRow("Waiting Events");
    auto group = page->AddRow("Project Group");
    for (const char* name : {"Mistvale", "DevOnly"})
        group->AddButton(name, [name] { RemoteConfig::Instance().projectGroup = name; });
    auto level = page->AddRow("Set Log Level");
    for (int minimum : {0, 1, 2}) {
        const std::string name = "Level " + std::to_string(minimum);
        level->AddButton(name, [level, minimum, name] {
            Analytics::SetLogLevel(minimum);
            level->SetContent(name);
        });
    }

    auto events = page->AddRow("Log Event");
    events->AddButton("StartGame", Analytics::LogGameStart);
    events->AddButton("LevelStart", [] { Analytics::LogLevelStart(0); });
    events->AddButton("LevelComplete", [] { Analytics::LogLevelComplete(0); });
    events->AddButton("LevelFail", [] { Analytics::LogLevelFail(0); });
    auto levels = page->AddRow("Log Level");
    levels->AddButton("Quit", [] { Analytics::LogLevelQuit(0); });
    levels->AddButton("Revive", [] { Analytics::LogLevelRevive(0); });
    levels->AddButton("Restart", [] { Analytics::LogLevelRestart(0); });
    levels->AddButton("Booster", [] { Analytics::LogLevelUseBooster("test", 0); });
    page->AddRow("Add 20 Events")->AddButton("Test", [] {
        for (int i = 0; i < 20; ++i) Analytics::LogLevel("TestEvent", 0);
    });
    auto entering = page->AddRow("Log Entering"), signingIn = page->AddRow("Log Signing In");
    entering->AddButton("Desktop", Analytics::LogDesktopEnter);
    entering->AddButton("Favorite", Analytics::LogFavoriteEnter);
    entering->AddButton("Follow", Analytics::LogFollowComplete);
    signingIn->AddButton("Request", Analytics::LogLoginRequest);
    signingIn->AddButton("Fail", [] { Analytics::LogLoginFail("test"); });
    signingIn->AddButton("Complete", [] { Analytics::LogLoginComplete("test"); });
    signingIn->AddButton("Twice", [] { Analytics::LogDuplicatedUser(2); });
    auto tracking = page->AddRow("Log Tracking"), others = page->AddRow("Log Others"), names = page->AddRow("Names");
    tracking->AddButton("Send", [] { Analytics::LogTrackingSend("test"); });
    tracking->AddButton("Response", [] { Analytics::LogTrackingResponse("test"); });
    others->AddButton("UI Click", [] { Analytics::LogUIClick("test"); });
    others->AddButton("Key Behaviour", Analytics::LogKeyBehaviour);
    names->AddButton("Chinese", [] { Analytics::EnableEventNames(true, false); });
    names->AddButton("English", [] { Analytics::EnableEventNames(false, true); });
    names->AddButton("Both", [] { Analytics::EnableEventNames(true, true); });
}

void AnalyticsTest::ShowAddress() { address->SetContent(InLines(Analytics::BaseUrl())); }

void AnalyticsTest::OnFrame() {
    auto queue = SceneObject::Find<RemoteMessageQueue>();
    if (waiting && queue) waiting->SetContent(std::to_string(queue->Waiting()));
}

}  // namespace Mistvale::Demo
