// The start of the SDK, and what it remembers from one start to the next.
#include "sdk/mv.h"

#include <gmock/gmock.h>

#include "engine/data/preferences.h"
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

TEST_F(Sdk, CountsTheDaysSinceTheFirstStart) {
    Preferences::Device().SetString("Analytics.FistLoginDay", "1767200400");  // 1 January 2026, 1:00 in UTC+8
    DeviceClock::StandAt(DateTime(2026, 1, 11, 12));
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

TEST(Versions, AreComparedPartByPart) {
    EXPECT_EQ(MV::CompareVersion("1.10", "1.9"), 1);
    EXPECT_EQ(MV::CompareVersion("1.2", "1.2.0"), -1);
    EXPECT_EQ(MV::CompareVersion("1.a.3", "1.b.2"), 1);
    EXPECT_EQ(MV::CompareVersion("2", "2"), 0);
}

}  // namespace
