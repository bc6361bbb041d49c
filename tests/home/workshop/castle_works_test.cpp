// Works on the castle that take their time, and the engineers who do them.
#include <gmock/gmock.h>

#include "core/game_settings.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/remaining_time.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

using Mistvale::NetworkDateTime;

namespace {

class CastleWorksTest : public GameWorld {
protected:
    void Begin(std::vector<int> levels = {0}) {
        Start<EngineersController, TimedCastleBuildingController>([&](SceneObject& controllers) {
            auto staff = controllers.GetInChildren<EngineersController>();
            for (int level : levels)
                staff->engineersData.push_back({"e" + std::to_string(staff->engineersData.size()), "", true, level});
            auto works = controllers.GetInChildren<TimedCastleBuildingController>();
            works->buildingSecondsPerIndex = {600, 1200};
            works->upgradingSecondsPerIndex = {60, 3600};
        });
        engineers = EngineersController::Instance();
        jobs = TimedCastleBuildingController::Instance();
    }
    static double SecondsTo(DateTime end) { return (end - NetworkDateTime::Now()).TotalSeconds(); }
    int GemsFor(double seconds) const {
        return jobs->GetGemsToInstantlyUnlock(NetworkDateTime::Now() + TimeSpan::FromSeconds(seconds));
    }

    Ref<EngineersController> engineers;
    Ref<TimedCastleBuildingController> jobs;
};

TEST_F(CastleWorksTest, TheBestFreeEngineerWorksFastest) {
    Begin({0, 2, 1, 2});
    jobs->SetBuildingProgress({12, 0}, 0);
    EXPECT_EQ(jobs->partsBuilding[0].engineerIndex, 1);
    EXPECT_NEAR(SecondsTo(jobs->partsBuilding[0].endBuildingTime), 450, 1);  // half as fast again
    // Blocks under construction count.
    jobs->SetBuildingProgress({9, 0}, 0);
    EXPECT_EQ(jobs->partsBuilding[1].engineerIndex, 3);
    EXPECT_NEAR(SecondsTo(jobs->partsBuilding[1].endBuildingTime), 900, 1);
    jobs->SetBuildingProgress({9, 0}, 0);
    EXPECT_EQ(jobs->partsBuilding.size(), 2u);

    jobs->SetUpgradingProgress({10, 0}, 0);
    jobs->SetUpgradingProgress({10, 1}, 7);
    jobs->SetUpgradingProgress({11, 1}, 0);
    EXPECT_EQ(jobs->partsUpgrading[0].engineerIndex, 2);
    EXPECT_EQ(jobs->partsUpgrading[1].engineerIndex, 0);
    EXPECT_EQ(jobs->partsUpgrading[2].engineerIndex, -1);
    EXPECT_NEAR(SecondsTo(jobs->partsUpgrading[1].endBuildingTime), 3600, 1);
    EXPECT_EQ(jobs->GetEngineerBuildingTypeIndex(1), 0);
    EXPECT_EQ(jobs->GetEngineerBuildingTypeIndex(2), 1);
    EXPECT_EQ(jobs->GetEngineerBuildingTypeIndex(9), -1);
    EXPECT_EQ(jobs->GetEngineerBuildPosition(0), Vec2(10, 1));
}

TEST_F(CastleWorksTest, GoOnAfterARestart) {
    Begin();
    jobs->SetBuildingProgress({12, 0}, 0);
    const DateTime end = jobs->partsBuilding[0].endBuildingTime;
    Begin();
    ASSERT_TRUE(jobs->CheckIfBuildingAtThatPosition({12, 0}));
    EXPECT_NEAR((jobs->partsBuilding[0].endBuildingTime - end).TotalSeconds(), 0, 0.001);
    EXPECT_TRUE(jobs->IsEngineerInUse(0));
}

TEST_F(CastleWorksTest, LastNoLongerForWhoFliesElsewhere) {
    const auto flyTo = [](const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    };
    flyTo("JST-9");
    Begin();
    jobs->SetBuildingProgress({12, 0}, 0);
    jobs->SetUpgradingProgress({10, 0}, 1);
    for (const char* zone : {"CET-1", "NZST-12", "UTC0"}) {
        flyTo(zone);
        Begin();
        EXPECT_NEAR(SecondsTo(jobs->partsBuilding.at(0).endBuildingTime), 600, 5) << zone;
        EXPECT_NEAR(SecondsTo(jobs->partsUpgrading.at(0).endBuildingTime), 3600, 5) << zone;
    }
}

TEST_F(CastleWorksTest, AnEngineerWhoLearnsSavesAQuarterOfTheTime) {
    Begin();
    jobs->SetBuildingProgress({12, 0}, 0);
    jobs->SetUpgradingProgress({10, 0}, 1);
    engineers->LevelUpEngineer(0, 50);
    EXPECT_EQ(engineers->GetEngineerData(0).level, 1);
    EXPECT_NEAR(SecondsTo(jobs->partsBuilding[0].endBuildingTime), 450, 1);
    EXPECT_NEAR(SecondsTo(jobs->partsUpgrading[0].endBuildingTime), 3600, 1);  // nobody does that one
}

TEST_F(CastleWorksTest, EngineersJoinInTheirArenas) {
    Begin({0, 0, 0});
    for (int i : {1, 2}) {
        engineers->engineersData[size_t(i)].unlocked = false;
        engineers->engineersData[size_t(i)].unlockAtArena = 2 * i;
    }
    EXPECT_EQ(engineers->CanUnlockEngineer(1), -1);
    EXPECT_EQ(engineers->CanUnlockEngineer(2), 1);
    EXPECT_EQ(engineers->CanUnlockEngineer(2), -1);
    EXPECT_FALSE(engineers->GetEngineerData(2).unlocked);
    EXPECT_EQ(engineers->GetGemsNeededToUpgrade(3), 500);
    EXPECT_EQ(engineers->GetGemsNeededToUpgrade(99), 1000);
}

TEST_F(CastleWorksTest, HavingThemAtOnceCostsGems) {
    struct Case {
        double seconds;
        int cheap, dear;
    };
    const Case cases[] = {{-100, 5, 10},      {29, 5, 10},        {31, 5, 20},           {61, 10, 50},
                          {3590, 40, 300},    {3601, 40, 400},    {7200, 60, 500},       {9010, 80, 600},
                          {86390, 455, 2700}, {86401, 400, 2700}, {30 * 3600, 450, 3300}};
    Begin();
    for (const Case& c : cases) EXPECT_EQ(GemsFor(c.seconds), c.cheap) << c.seconds;
    Ravelok::EconomySettings::Init();
    for (const Case& c : cases) EXPECT_EQ(GemsFor(c.seconds), c.dear) << c.seconds;
}

TEST(RemainingTimeTest, IsAClock) {
    EXPECT_EQ(RemainingTime::Clock(TimeSpan::FromSeconds(3723)), "01:02:03");
    EXPECT_EQ(RemainingTime::Clock(TimeSpan::FromSeconds(-3)), "00:00");
}

}  // namespace
