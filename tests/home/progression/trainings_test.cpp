// Units that train, and those who train them.
#include "core/game_settings.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "tests/core/game_world.h"

namespace {

class TrainingGround : public GameWorld {
protected:
    TrainingGround() { Begin(); }
    void Begin() {
        Start<CurrencyController, ArenaProgressionController, UnitsHolder, CardController, TrainersController,
              TimedUnitsUpgradeController>([](SceneObject& controllers) {
            auto jobs = controllers.GetInChildren<TimedUnitsUpgradeController>();
            jobs->upgradingSecondsPerIndex = {100, 1000, 5000};
        });
        trainers = TrainersController::Instance();
        jobs = TimedUnitsUpgradeController::Instance();
        cards = CardController::Instance();
        Frames(2);
    }
    double SecondsLeft(const std::string& unit) const {
        return (jobs->GetUnitUpgradingData(unit)->endTrainingTime - Mistvale::NetworkDateTime::Now()).TotalSeconds();
    }

    Ref<TrainersController> trainers;
    Ref<TimedUnitsUpgradeController> jobs;
    Ref<CardController> cards;
};

TEST_F(TrainingGround, ALevelComesWhenTheTimeIsOver) {
    auto scout = cards->GetUnitCardData("Scout");
    scout->AddNewPieces(50);
    cards->UpgradeUnit(scout, false, 1);
    jobs->StartUpgradingProgress("Scout", 1);
    jobs->StartUpgradingProgress("Scout", 1);
    EXPECT_EQ(jobs->unitsUpgrading.size(), 1u);
    EXPECT_TRUE(jobs->IsTrainerInUse(0));
    EXPECT_EQ(trainers->GetAvaiableTrainer(), -1) << "the others are still to be found";
    Frames(3);
    EXPECT_EQ(scout->level, 0);

    Begin();
    EXPECT_NEAR(SecondsLeft("Scout"), 100, 3) << "also after a restart";
    bool isTold = false;
    cards->onAnyCardDataChange.Add(cards, [&] { isTold = true; });
    jobs->FullyUpgrade("Scout");
    Frames(2);
    EXPECT_TRUE(isTold) << "the menu's badge counts who can grow";
    EXPECT_EQ(cards->GetUnitCardData("Scout")->level, 1);
    EXPECT_FALSE(jobs->CheckIfUpgrading("Scout"));
    EXPECT_EQ(jobs->unseenUnitUpgrades, (std::vector<std::string>{"Scout"}));
}

// They took half a day once, and cost as many gems.
TEST_F(TrainingGround, NoneLastsLongerThanTheLongestOfToday) {
    const DateTime noon(2026, 3, 2, 12);
    Mistvale::NetworkDateTime::UpdateNetworkDateTime(noon);
    SaveController::Instance()->Save("UnitsUpgrading", false,
                                     std::vector<TimedUnitData>{{"Scout", noon + TimeSpan::FromHours(12)},
                                                                {"Spike", noon + TimeSpan::FromHours(1)}});
    for (double passed : {0., 1000., 2000.}) {
        Mistvale::NetworkDateTime::UpdateNetworkDateTime(noon + TimeSpan::FromSeconds(passed));
        Begin();
        EXPECT_NEAR(SecondsLeft("Scout"), 5000 - passed, 3);
        EXPECT_NEAR(SecondsLeft("Spike"), 3600 - passed, 3);
    }
}

TEST_F(TrainingGround, BetterTrainersAreQuicker) {
    EXPECT_EQ(jobs->GetUpgradeTimeInSeconds(-1, 3, 1), 100);
    EXPECT_EQ(jobs->GetUpgradeTimeInSeconds(-1, 4, 1), 1000);
    EXPECT_EQ(jobs->GetUpgradeTimeInSeconds(-1, 1, 29), 5000);
    jobs->StartUpgradingProgress("Scout", 1);
    trainers->LevelUpTrainer(0, 50);
    EXPECT_NEAR(SecondsLeft("Scout"), 75, 3);
    EXPECT_EQ(jobs->GetUpgradeTimeInSeconds(0, 0, 1), 88);
    for (int i = 0; i < 9; ++i) trainers->LevelUpTrainer(0, 50);
    EXPECT_EQ(trainers->trainersData[0].level, TrainersController::HighestLevel);
    EXPECT_EQ(jobs->GetUpgradeTimeInSeconds(0, 0, 1), 50);
}

TEST_F(TrainingGround, ArenasBringTrainersAndTheBestGoesFirst) {
    EXPECT_EQ(trainers->CanUnlockTrainer(1), -1);
    EXPECT_EQ(trainers->CanUnlockTrainer(5), 2);
    trainers->trainersData[1].level = trainers->trainersData[2].level = 2;
    EXPECT_EQ(trainers->GetAvaiableTrainer(), 1);
    jobs->StartUpgradingProgress("Wrecker", 1);
    EXPECT_EQ(trainers->GetAvaiableTrainer(), 2);
}

struct GemCase {
    double seconds;
    int cheap, dear;
};
TEST_F(TrainingGround, GemsSaveTime) {
    // Half a second less, as the clock goes on meanwhile.
    for (GemCase price : {GemCase{-5, 5, 10},
                          {30, 5, 10},
                          {60, 5, 20},
                          {180, 10, 50},
                          {900, 15, 100},
                          {3600, 30, 300},
                          {9000.5, 60, 600}}) {
        const DateTime end = Mistvale::NetworkDateTime::Now() + TimeSpan::FromSeconds(price.seconds - 0.5);
        const bool isCheap = Ravelok::EconomySettings::GetConfig()->useNewInstantUpgradeGemPricing;
        EXPECT_EQ(jobs->GetGemsToInstantlyUnlock(end), isCheap ? price.cheap : price.dear) << price.seconds;
    }
}

}  // namespace
