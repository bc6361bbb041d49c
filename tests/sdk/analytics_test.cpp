// What reaches the makers, whatever happens to the service and to the game.
#include "sdk/analytics/analytics.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/app/application.h"
#include "engine/data/preferences.h"
#include "sdk/mv.h"
#include "sdk/payments/iap.h"
#include "tests/sdk/service.h"

using namespace Mistvale;
using GravityEngine::Gravity;
using testing::Contains;
using testing::ElementsAre;

namespace {

class Reports : public ServiceTest {
protected:
    ~Reports() override {
        Gravity::vendor = nullptr;
        EndGame();
    }
    void StartGame() {
        auto start = []() -> Task<bool> {
            co_await MV::Init();
            Analytics::Init();
            co_return true;
        };
        Await(start());
    }
    static void EndGame() {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    // "name data" of each event that the service has kept.
    std::vector<std::string> Kept() const {
        std::ifstream file(folder / "service/events/events.jsonl");
        std::vector<std::string> events;
        for (std::string line; std::getline(file, line);) {
            Json event = Json::Parse(line);
            const std::string& data = event.Find("data")->As<std::string>();
            events.push_back(event.Find("event")->As<std::string>() + (data.empty() ? "" : " " + data));
        }
        return events;
    }
    // Gives the replies time to come in.
    static void Pass(int frames) {
        for (int i = 0; i < frames; ++i) {
            Frames(1, 0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    bool WaitFor(const std::string& event) const {
        for (int i = 0; i < 3000; ++i) {
            if (std::ranges::any_of(Kept(), [&](auto& kept) { return kept.starts_with(event); })) return true;
            Pass(1);
        }
        return false;
    }
};

TEST_F(Reports, OutliveADeadServiceAndTheEndOfTheGame) {
    const std::string alive = Endpoints::Base();
    StartGame();
    ASSERT_TRUE(WaitFor("进入游戏"));
    Pass(50);
    Endpoints::SetBase("http://127.0.0.1:1");
    Analytics::LogUserGuide("成功弹射1", 1);
    Analytics::LogRvError("chest", 7);
    Pass(50);
    EndGame();

    // The first one is damaged: it must not block the way.
    const int first = Preferences::Device().GetInt("MQ.[Analytics].StartIdx");
    Preferences::Device().SetString("MQ.[Analytics]." + std::to_string(first), "{half an event");
    Endpoints::SetBase(alive);
    StartGame();
    ASSERT_TRUE(WaitFor("激励视频错误 {\"label\":\"7\"}"));
    Analytics::LogGameStart();
    ASSERT_TRUE(WaitFor("可交互"));
    EXPECT_THAT(Kept(), ElementsAre("首场景启动", "激活", "活跃", "进入游戏", "激励视频错误 {\"label\":\"7\"}",
                                    "首场景启动", "活跃", "进入游戏", "可交互"));
}

// Nor is it remembered for players.
TEST_F(Reports, NameAnAdvertisementForDevelopersAlone) {
    for (bool isDeveloper : {true, false}) {
        if (isDeveloper) setenv("CASTLES_DEVELOPER", "1", 1);
        StartGame();
        unsetenv("CASTLES_DEVELOPER");
        EXPECT_EQ(Analytics::BaseUrl().find("&mistId=") != std::string::npos, isDeveloper);
        EndGame();
    }
}

TEST_F(Reports, TellHowLongTheGameRanWhenItEnds) {
    StartGame();
    Frames(20 * 125, 0.05);
    Application::onQuit();
    EXPECT_TRUE(WaitFor("时长 125."));
    EXPECT_TRUE(WaitFor("在线时长 {\"duration\":120}"));
    EXPECT_THAT(Kept(), Contains("在线时长 {\"duration\":60}"));
}

TEST_F(Reports, HaveTwoNamesThatMaySayDifferentThings) {
    StartGame();
    Analytics::EnableEventNames(true, true);
    IAP::Order order{.id = "A&B=7", .productId = "ravelok.first", .amount = 199, .productName = "小礼包"};
    Analytics::LogPurchaseSuccess(order);
    Analytics::LogShareRequest("分享有礼");
    ASSERT_TRUE(WaitFor("share-request"));
    auto kept = Kept();
    kept.erase(kept.begin(), std::ranges::find(kept, "进入游戏") + 1);
    const std::string bought = " {\"label\":\"小礼包\",\"amount\":1,\"orderId\":\"A&B=7\"}";
    EXPECT_THAT(kept, ElementsAre("付费成功" + bought, "purchase-success" + bought, "点击分享 {\"label\":\"分享有礼\"}",
                                  "share-request"));
}

TEST_F(Reports, SayOnceInALifeWhenThePlayerFirstPaid) {
    std::vector<std::string> told;
    Gravity::vendor = [&](const std::string& operation, const std::string& event, const Json::Object& properties) {
        if (event.starts_with("FirstRevenue")) told.push_back(event + Json(properties).Text());
        if (operation == "UserAttributeAdd") told.push_back(properties[0].first);
    };
    DeviceClock::StandAt(DateTime(2026, 5, 1, 10));
    StartGame();
    DeviceClock::StandAt(DateTime(2026, 5, 1, 10, 1));
    Application::onPaused(true);
    DeviceClock::StandAt(DateTime(2026, 5, 1, 10, 2));
    Application::onPaused(false);
    DeviceClock::StandAt(DateTime(2026, 5, 1, 10, 2, 30));
    Analytics::LogRvRequest("chest");
    Analytics::LogRvRequest("chest");
    EndGame();
    StartGame();
    Analytics::LogRvRequest("chest");
    const std::string end = ",\"ad_info\":\"chest\",\"$pay_reason\":\"\",\"$ecpm\":0}";
    EXPECT_THAT(told, ElementsAre("cumulative_login_days", "FirstRevenue{\"type\":\"激励广告\",\"time\":90" + end,
                                  testing::StartsWith("FirstRevenueEach")));
}

}  // namespace
