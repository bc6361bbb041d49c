// The start of the SDK, and what it remembers from one start to the next.
#include "sdk/mv.h"

#include <gmock/gmock.h>

#include "engine/data/preferences.h"
#include "sdk/desktop_implementation.h"
#include "sdk/host/feed.h"
#include "sdk/remote_config.h"
#include "tests/sdk/service.h"

using namespace Mistvale;

namespace {

class Sdk : public ServiceTest {
protected:
    ~Sdk() override { Preferences::CloseDevice(); }
    bool Start() {
        auto done = []() -> Task<bool> {
            co_await MV::Init();
            co_return MV::IsInitialized();
        };
        return Await(done());
    }
};

TEST_F(Sdk, StartsOnceAndKnowsItsPlayerAgain) {
    std::vector<int> called;
    MV::OnInitialize([&] { called.push_back(1); });
    MV::OnInitialize([&] { called.push_back(2); });
    Task<> first = MV::Init(), second = MV::Init();
    EXPECT_TRUE(second.IsDone());
    EXPECT_FALSE(first.IsDone());
    while (!first.IsDone()) Frames(1);
    MV::OnInitialize([&] { called.push_back(3); });
    EXPECT_THAT(called, testing::ElementsAre(1, 2, 3));
    std::string openId = MV::Player().openId, userId = MV::UserId();
    EXPECT_TRUE(MV::Player().IsKnown());

    RestartProcess();
    EXPECT_FALSE(MV::IsInitialized());
    ASSERT_TRUE(Start());
    EXPECT_EQ(MV::Player().openId, openId);
    EXPECT_EQ(MV::UserId(), userId);
}

TEST_F(Sdk, KnowsItsPlayerThoughAFileIsLostUnlessAskedToForget) {
    ASSERT_TRUE(Start());
    const std::string openId = MV::Player().openId;
    for (const char* lost : {"preferences.db", "secrets.json", "preferences.db"}) {
        Preferences::CloseDevice();
        RestartProcess();
        std::filesystem::remove(folder / lost);
        ASSERT_TRUE(Start());
        EXPECT_EQ(MV::Player().openId, openId) << lost;
    }
    Impl::DesktopImplementation::ForgetPlayer();
    RestartProcess();
    ASSERT_TRUE(Start());
    EXPECT_NE(MV::Player().openId, openId);
}

TEST_F(Sdk, CountsTheDaysSinceTheFirstStart) {
    Preferences::Device().SetString("Analytics.FistLoginDay", "1767200400");  // 1 January 2026, 1:00 in UTC+8
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 1, 11, 12)));
    ASSERT_TRUE(Start());
    EXPECT_EQ(MV::Platform().FirstLoginDay, DateTime(2026, 1, 1));
    EXPECT_EQ(MV::Platform().LoginDays, 10);
    EXPECT_FALSE(Preferences::Device().Has("Analytics.FistLoginDay"));
}

TEST_F(Sdk, AnswersForExperimentsEvenWhenTheServiceDoesNot) {
    ASSERT_TRUE(Start());
    service.SetFault(StandIn::Fault::ServerError);
    Task<int> group = MV::Platform().GetABTest("prices");
    Frames(3);
    EXPECT_FALSE(group.IsDone());
    MV::Platform().LoadABGroup({"prices"});
    EXPECT_EQ(Await(group), 0);
}

TEST_F(Sdk, TellsHowThePlayerHasCome) {
    ASSERT_TRUE(Start());
    auto& platform = MV::Platform();
    auto owner = SceneObject::Create("Somebody")->Add<Component>();
    int heard = 0;
    platform.IsFromSidebar.OnEnter(owner, [&] { ++heard; });
    EXPECT_EQ(heard, 0);
    platform.IsFromSidebar.Enter();
    EXPECT_EQ(heard, 1);
    platform.IsFromSidebar.OnEnter(owner, [&] { heard += 10; });
    EXPECT_EQ(heard, 11) << "who comes late is told at once";
    platform.IsFromFavorite.OnEnter(owner, [&] { ++heard; });
    platform.IsFromFavorite.OffEnter(&*owner);
    platform.IsFromFavorite.Enter();
    EXPECT_EQ(heard, 11);
    Destroy(Ref<SceneObject>(owner->Object()));
    platform.IsFromSidebar.Enter();
    EXPECT_EQ(heard, 11);
    EXPECT_TRUE(platform.IsFromSidebar);
}

TEST_F(Sdk, HandsOutEachNewSessionKey) {
    ASSERT_TRUE(Start());
    auto& platform = MV::Platform();
    auto listener = SceneObject::Create("Listener");
    std::string heard;
    platform.OnGetSessionKey(listener, [&](const std::string& key) { heard += key + " "; });
    EXPECT_EQ(heard, "") << "only what comes from now on";
    platform.SetSessionKey("one");
    platform.SetSessionKey("two");
    platform.OffGetSessionKey(&*listener);
    platform.SetSessionKey("three");
    EXPECT_EQ(heard, "one two ");
    EXPECT_EQ(platform.SessionKey, "three");
}

TEST_F(Sdk, CountsFriendsWhoCameByAShare) {
    ASSERT_TRUE(Start());
    auto& platform = MV::Platform();
    const std::string sharer = platform.OpenId.Get();
    const auto enterBy = [&](const std::string& query) {
        const Task<> report = platform.ReportEnterFromShare(query);
        while (!report.IsDone()) Frames(1, 0.001);
    };
    for (const std::string& query : {R"({"from":")" + sharer + R"("})", std::string("{"), std::string(R"({"from":1})")})
        enterBy(query);
    EXPECT_EQ(service.Count("POST", "/share-count"), 0) << "one's own, or nobody's";
    platform.OpenId.Set("a friend");
    enterBy(R"({"from":")" + sharer + R"("})");
    platform.OpenId.Set(sharer);
    EXPECT_TRUE(Await(platform.GetShareCount()));
    EXPECT_EQ(platform.DailyShareCount, 1);
    EXPECT_EQ(platform.LifeTimeShareCount, 1);
}

// A host that says yes, and keeps the card.
struct FeedHost : Impl::DesktopImplementation {
    bool isSubscribed = false;
    std::string due;

    void CheckFeedSubscribeStatus(int, Impl::BoolHandler onSuccess, Impl::Handler) override { onSuccess(isSubscribed); }
    void RequestFeedSubscribe(int, std::string, Impl::BoolHandler onSuccess, Impl::Handler) override {
        onSuccess(isSubscribed = true);
    }
    void StoreFeedData(int, const std::string&, const std::string& timeStampMs) override { due = timeStampMs; }
};

TEST_F(Sdk, PutsACardIntoTheFeedForTomorrowNoon) {
    DeviceClock::StandAt(DeviceClock::ToUtc(DateTime(2026, 1, 11, 20)));
    FeedHost host;
    host.Env = RuntimeEnv::Release;
    Feed::Renew(host);
    EXPECT_TRUE(host.isSubscribed);
    EXPECT_EQ(DeviceClock::ToLocal(DateTime::FromUnix(std::stod(host.due) / 1000)), DateTime(2026, 1, 12, 12));
}

TEST(Versions, AreComparedPartByPart) {
    EXPECT_EQ(MV::CompareVersion("1.10", "1.9"), 1);
    EXPECT_EQ(MV::CompareVersion("1.2", "1.2.0"), -1);
    EXPECT_EQ(MV::CompareVersion("1.a.3", "1.b.2"), 1);
    EXPECT_EQ(MV::CompareVersion("2", "2"), 0);
}

}  // namespace
