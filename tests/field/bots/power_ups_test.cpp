// What opponents that feel like people make of gates and crates on the way to the player's castle.
#include "engine/physics/box_collider.h"
#include "field/battle/enemy_castle_drive.h"
#include "field/bots/human_like_aim_adaptation.h"
#include "field/bots/human_like_aim_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/bots/human_like_terrain_analyzer.h"
#include "field/bots/predicted_path.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "player/catalogue/rarity_design.h"
#include "tests/field/battle/battle_field.h"

using namespace Ravelok::HumanLikeBots;

namespace {

class BotsAndPowerUps : public BattleFieldTest {
protected:
    BotsAndPowerUps() {
        Random::Seed(5);
        Add<HumanLikeAimAdaptation>();
        bots = Add<HumanLikeBotController>();
        auto steady = std::make_shared<HumanLikeBotConfigSO>(*bots->botConfig);
        steady->aimConfig.maxAllowedOffset = 0;  // fires where it means to
        bots->botConfig = steady;
        brain = Add<HumanLikeAimController>();
        powerUps = MakeObject({})->Add<PowerUpsController>();
        shot = std::make_shared<ProjectileData>();
        shot->minMaxForce = {6, 24};
        shot->gravityScale = shot->mass = 1;
        for (auto& unit : UnitsController::Instance()->enemyUnits) {
            unit->gunParent = MakeObject(muzzle.XY());
            unit->unitData->projectileData = shot;
        }
        bots->currentProfile = profile = std::make_shared<HumanLikeBotProfile>();
        profile->tier = BotTier::Winning;
        GameController::Instance()->enterInGameStateDelayOver = true;
    }

    template <class Controller>
    static Ref<Controller> Add() {
        auto controller = MakeObject({})->Add<Controller>();
        controller->Init();
        return controller;
    }
    float PathHeightInTheMiddle() const { return *PredictedPath::Of(muzzle.XY(), target.XY(), 0)->HeightAt(0); }
    // A strip on the ground, with its portal so far above the path.
    void LayStrip(GroundPowerUpType type, float above) const {
        auto strip = MakeObject({});
        strip->SetActive(false);  // nothing of it is to be seen
        auto powerUp = strip->Add<GroundPowerUp>();
        powerUp->type = type;
        powerUp->enemyPowerUp = MakeObject({0, PathHeightInTheMiddle() + above});
        powerUps->activeEnemyGroundPowerUp = strip;
    }
    float BentBy() const {
        float most = 0;
        for (int i = 0; i < 50; ++i) {  // now and then it doesn't care
            auto aim = HumanLikeAimController::AdjustForGroundPowerUps(muzzle, target, profile.get(), 0);
            if (aim.adjusted) most = aim.point.y - target.y;
        }
        return most;
    }

    Ref<SceneObject> Hover(float y) const {
        auto crate = MakeObject({0, y});
        crate->Add<PowerUpController>()->frequency = 0;
        return powerUps->activePowerUp = crate;
    }
    // It is the player's turn: the opponent thinks as always, but nothing is fired.
    PowerUpDecisionLog Think(double seconds) const {
        HumanLikeAimController::ClearPowerUpDecisionLogs();
        brain->StartAim();
        PlayFor(seconds);
        auto& logs = HumanLikeAimController::PowerUpDecisionLogs();
        return logs.empty() ? PowerUpDecisionLog() : logs.back();
    }

    static constexpr Vec3 muzzle{15, 2}, target{-15, 2};
    Ref<HumanLikeBotController> bots;
    Ref<HumanLikeAimController> brain;
    Ref<PowerUpsController> powerUps;
    std::shared_ptr<ProjectileData> shot;
    std::shared_ptr<HumanLikeBotProfile> profile;
};

TEST_F(BotsAndPowerUps, BendTheirShotsForGates) {
    struct Case {
        const char* what;
        GroundPowerUpType type;
        float above, bent;
    };
    using enum GroundPowerUpType;
    for (const Case& gate : {Case{"up to a good one", Multiplication, 4, 2},
                             {"not too far", Multiplication, 20, 3},
                             {"through it already", Multiplication, 1, 0},
                             {"over a bad one", Subdivision, -0.4f, 2.5f},
                             {"under a bad one", Subdivision, 0.4f, -2.5f},
                             {"past it already", Subdivision, 4, 0}}) {
        LayStrip(gate.type, gate.above);
        EXPECT_NEAR(BentBy(), gate.bent, 0.01) << gate.what;
    }
    shot->minMaxForce = {1, 2};
    EXPECT_EQ(HumanLikeAimController::AdjustForGroundPowerUps(muzzle, target, profile.get(), 0).adjusted, false)
        << "who can't reach the castle has other worries";
}

TEST_F(BotsAndPowerUps, WaitForAGoodMoment) {
    EXPECT_EQ(Think(2).outcome, "NoPowerUpController");

    Hover(PathHeightInTheMiddle());
    EXPECT_EQ(Think(2).outcome, "InterceptShootNow");
    shot->minMaxAngleRandomness = {-30, -20};
    EXPECT_EQ(Think(2).outcome, "") << "such a shot flies over it";

    auto far = Hover(60);
    EXPECT_EQ(Think(4).outcome, "") << "it still waits";
    const auto decision = Think(9);
    EXPECT_EQ(decision.outcome, "MaxWaitExceeded");
    EXPECT_NEAR(decision.powerUpWaitTime, 7, 0.2) << "whatever the frame rate";
    brain->StartAim();
    PlayFor(3);
    Destroy(far);
    PlayFor(0.5);
    EXPECT_EQ(HumanLikeAimController::PowerUpDecisionLogs().back().outcome, "PowerUpDisappeared");
}

TEST_F(BotsAndPowerUps, ForgetItWhenTheTurnIsOver) {
    Hover(60);
    brain->StartAim();
    PlayFor(3);
    brain->StopAim();
    PlayFor(10);
    EXPECT_TRUE(HumanLikeAimController::PowerUpDecisionLogs().empty());
}

TEST_F(BotsAndPowerUps, UseABiggerBlastOnTheCastle) {
    auto& units = UnitsController::Instance()->enemyUnits;
    UnitData breaker, scatterer;
    breaker.cardID = "Breaker";
    breaker.castleDestructionPriorityWeight = 5;
    scatterer.castleDestructionPriorityWeight = 9;
    breaker.projectileData = shot;
    scatterer.projectileData = std::make_shared<ProjectileData>(*shot);
    scatterer.projectileData->amount = 7;
    units[0]->unitData = &scatterer;
    units[1]->unitData = &breaker;
    Hover(PathHeightInTheMiddle())->Add<BoostPowerUp>()->boostType = Boosts::explosionRadiusUp;
    auto decision = Think(2);
    EXPECT_EQ(decision.boostType, "explosionRadiusUp");
    EXPECT_EQ(decision.firingUnitId, "Breaker");

    powerUps->activePowerUp->Get<BoostPowerUp>()->boostType = Boosts::damageUp;
    EXPECT_EQ(Think(2).skipReason, "DamageUp_NotExposedUnit") << "walls don't feel damage";
}

TEST_F(BotsAndPowerUps, DriveOntoGoodGroundAndOffBad) {
    struct Case {
        GroundPowerUpType type;
        bool isTaken;
        float at;
        bool moves;
        int direction;
    };
    using enum GroundPowerUpType;
    auto drive = battle->Get<EnemyCastleDrive>();
    for (const Case& strip : {Case{Multiplication, false, 25, true, 1},
                              {Multiplication, false, 5, true, -1},
                              {Multiplication, true, 15, false, 0},
                              {Subdivision, true, 15, true, 0},
                              {Subdivision, false, 15, false, 0}}) {
        LayStrip(strip.type, 0);
        auto powerUp = powerUps->activeEnemyGroundPowerUp->Get<GroundPowerUp>();
        powerUp->castleInteractable = strip.isTaken ? 1 : -1;
        powerUp->middlePoint.worldPosition = {strip.at, 0};
        int moves = 0;
        for (int i = 0; i < 100; ++i) moves += drive->WantsToMove();
        EXPECT_EQ(moves > 50, strip.moves);
        if (strip.direction == 0) continue;
        int right = 0;
        for (int i = 0; i < 20; ++i) {
            drive->Start(drive->Move());
            Frames(3);
            right += battle->castleMovers[1]->moveDirection > 0;
            drive->Stop();
        }
        EXPECT_EQ(right > 10, strip.direction > 0) << "towards " << strip.at;
    }
}

TEST_F(BotsAndPowerUps, SeeWhatFliesInTheirWay) {
    const float onWay = PathHeightInTheMiddle();
    const auto high = MakeObject({0, onWay + 20}), met = MakeObject({0, onWay}), behind = MakeObject({1, onWay});
    EXPECT_EQ(HumanLikeAimController::GetTrajectoryHitTransform(muzzle, target, {high, met, behind}), met);
    EXPECT_FALSE(HumanLikeAimController::GetTrajectoryHitTransform(muzzle, target, {high}));

    EXPECT_FALSE(HumanLikeAimController::TryGetPowerUpTarget());
    auto powerUp = Hover(10)->Add<PowerUp>();
    for (int amount : {3, -2}) {
        powerUp->amount = amount;
        EXPECT_EQ(HumanLikeAimController::TryGetPowerUpTarget().has_value(), amount > 0);
    }
}

TEST_F(BotsAndPowerUps, ChooseAmongAllUnits) {
    auto& units = UnitsController::Instance()->enemyUnits;
    UnitData kinds[3];
    RarityDesign legendary;
    legendary.rarityType = RarityType::Legendary;
    kinds[2].rarityDesign = &legendary;
    kinds[1].unitKillingPriorityWeight = 8;
    kinds[1].unitName = "Best";
    AddSoldier(PlayingSide::Enemy);
    EXPECT_EQ(HumanLikeAimController::SelectLegendaryUnit(), -1);
    for (size_t i = 0; i < 3; ++i) units[i]->unitData = &kinds[i];
    EXPECT_EQ(HumanLikeAimController::SelectLegendaryUnit(), 2);
    EXPECT_EQ(brain->SelectHighestPriorityUnit(), 1);
    EXPECT_EQ(brain->GetLastUnitSelectionReason(), "Highest Priority (Best)");
    for (int i = 0; i < 20; ++i) {
        const int last = brain->SelectFiringUnit(profile.get(), false);
        EXPECT_NE(brain->SelectDifferentUnit(), last);
    }
}

TEST_F(BotsAndPowerUps, FindCoverBehindHills) {
    for (auto [place, height] : {std::pair(0.f, 1.f), {30, 6}}) {
        auto ground = MakeObject({place, 0});
        ground->layer = Layers::Ground;
        ground->Add<BoxCollider>()->SetBox({0, height / 2}, {place > 0 ? 10.f : 200.f, height});
    }
    const auto ground = Add<HumanLikeTerrainAnalyzer>();
    EXPECT_TRUE(ground->WouldHaveHillCover({15, 0}, true));
    EXPECT_FALSE(ground->WouldHaveHillCover({45, 0}, true)) << "the hill is behind it";
    EXPECT_GT(ground->GetPositionScore({15, 0}, true, 0.2f), ground->GetPositionScore({15, 0}, true, 1))
        << "who is hurt needs it more";
}

TEST_F(BotsAndPowerUps, ForeseeWhereItWillBe) {
    auto flying = Hover(10)->Get<PowerUpController>();
    flying->frequency = 0.25f;
    EXPECT_EQ(HumanLikeAimController::PredictPowerUpYPosition(*flying, 2), 10) << "it hasn't begun to move";
    EXPECT_NEAR(HumanLikeAimController::PredictPowerUpYPosition(*flying, 5), 10 + 12.5f / 2, 0.001);
    flying->canStartTime = 8;
    EXPECT_NEAR(HumanLikeAimController::PredictPowerUpYPosition(*flying, 2), 10 + 12.5f / 2, 0.001);
}

}  // namespace
