// Gates, crates and strips on the real battlefield.
#include <gmock/gmock.h>

#include "engine/ui/label.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/cratered_ground.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/ground_boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/direct_laser_shot_projectile.h"
#include "field/combat/shots_in_air.h"
#include "tests/scenes/real_battle.h"

namespace {

class PowerUps : public RealBattle {
protected:
    PowerUps() {
        Begin();
        powerUps = PowerUpsController::instance;
    }

    Ref<PowerUpController> Bring(size_t kind) {
        powerUps->hardcodedPowerup = int(kind);
        powerUps->SpawnPowerUpWithMovementType(PowerUpMovementType::Linear);
        auto controller = powerUps->activePowerUp->Get<PowerUpController>();
        Application::RunFrames(60, 1 / 30.);
        return controller;
    }
    static void ShowSky() { CameraController::Instance()->SetCustomCameraData({0, 15}, 25, 0); }
    // A ball that stands right before the thing.
    Ref<Projectile> ThrowAt(const SceneObject& thing, Vec2 velocity = {20, 0}) {
        auto data = ProjectileData::Find("WreckerBomb");
        auto ball = Instantiate(data->gObject, thing.transform.Position() - Vec3(1.2f, 0))->Get<Projectile>();
        battle->shots->AddProjectileToAmount(1);
        ball->Init(velocity.Normalized(), velocity.Length(), data, 0, PlayingSide::Player);
        battle->shots->AddProjectile(ball->Object(), false);
        return ball;
    }
    void PassOver() { Application::RunFrames(5, 1 / 30.); }

    Ref<PowerUpsController> powerUps;
};

TEST_F(PowerUps, AreShown) {
    for (size_t kind = 0; kind < powerUps->powerUpPrefabs.size(); ++kind) {
        auto controller = Bring(kind);
        controller->increment = 0;
        CameraController::Instance()->ShowBothCastles();
        Play(1);
        KeepShot("power_up_" + std::to_string(kind));
        Destroy(controller->Object());
    }
}

// The turn that brings one shows where it hangs: above the ground, and with its words below the bars.
TEST_F(PowerUps, AreSeenInTheirPlace) {
    const auto height = [](Vec2 at) { return Camera::Main()->WorldToScreen(at).y / Canvas::ScreenSize().y; };
    for (int turn = 0; turn < 4; ++turn) {
        powerUps->PowerUpDestroyed();  // the player's own turn may have brought one
        powerUps->hardcodedPowerup = turn;
        battle->clock->timer = 0;
        ASSERT_TRUE(game.PlayUntil(5, [&] { return bool(powerUps->activePowerUp); }));
        game.PlayFor(1.9);
        const Vec2 place = powerUps->activePowerUp->transform.Position().XY();
        EXPECT_LT(height(place), 0.75f);
        EXPECT_GT(height({place.x, Ground(place.x)}), 0);
        EXPECT_EQ(powerUps->activePowerUp->Get<PowerUpController>()->explanationText->GetColor().a, 1) << turn;
        ASSERT_TRUE(HurryUntil(60, [&] { return battle->CanEnemyShoot(); }));
        ASSERT_TRUE(HurryUntil(60, [&] { return game.IsPlayersTurn(); }));
    }
}

// Two of three pass, the third opens it up: every ball counts once, and its copy does not split again.
TEST_F(PowerUps, GatesSplitWhatFliesThrough) {
    auto controller = Bring(2);
    auto gate = controller->GetInChildren<PowerUp>();
    ASSERT_EQ(gate->amount, 3);
    for (int left : {2, 1}) {
        const int before = battle->shots->projectilesAmount;
        auto ball = ThrowAt(*gate->Object());
        PassOver();
        EXPECT_EQ(battle->shots->projectilesAmount, before + 2);
        EXPECT_EQ(gate->amount, left);
        EXPECT_NEAR(ball->rb->Velocity().Length(), 20, 1);
    }
    EXPECT_TRUE(powerUps->activePowerUp);
    ThrowAt(*gate->Object());
    PassOver();
    EXPECT_FALSE(powerUps->activePowerUp);
    EXPECT_EQ(powerUps->activePowerUpType, MiddlePowerUpType::None);
}

TEST_F(PowerUps, GatesSplitBeamsToTheLast) {
    auto gate = Bring(3)->multiplePowerUps[0]->GetInChildren<PowerUp>();
    auto light = ProjectileData::Find("DirectLaser");
    for (; gate && gate->amount > 0; game.PlayFor(3)) {
        const Vec2 at = gate->Place().Position().XY();
        const int left = gate->amount;
        auto beam = Instantiate(light->gObject, at - Vec2(4, 0))->Get<DirectLaserShotProjectile>();
        beam->Init({.data = light, .direction = {1, 0}, .side = PlayingSide::Player});
        ShotsInAir::Ticket().Launch(beam->targetHolder);
        game.PlayFor(0.5);
        KeepShot("beam_at_gate_" + std::to_string(left));
        EXPECT_EQ(SceneObject::FindAll<DirectLaserShotProjectile>().size(), 2u) << left;
    }
}

TEST_F(PowerUps, RedGatesSwallow) {
    auto controller = Bring(3);
    auto bad = controller->multiplePowerUps[1]->GetInChildren<PowerUp>();
    ASSERT_LT(bad->amount, 0);
    ThrowAt(*bad->Object());
    PassOver();
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    ThrowAt(*bad->Object());
    PassOver();
    // It is spent, and the good one stays.
    EXPECT_FALSE(controller->multiplePowerUps[1]);
    EXPECT_TRUE(controller->multiplePowerUps[0]);
    EXPECT_FALSE(controller->destroyed);
}

TEST_F(PowerUps, CratesHelpWhoeverHitsThem) {
    auto controller = Bring(0);
    auto crate = controller->GetInChildren<BoostPowerUp>();
    ASSERT_EQ(crate->boostType, Boosts::damageUp);
    auto other = ThrowAt(*controller->Object(), {-20, 0});
    other->Place().SetPosition({0, 12});
    const float usual = other->damageProjectile;
    auto ball = ThrowAt(*crate->Object());
    PassOver();
    KeepShot("power_up_burst");
    for (const auto& each : {ball, other}) EXPECT_FLOAT_EQ(each->damageProjectile, 2 * usual);
    EXPECT_TRUE(controller->destroyed);
    Application::RunFrames(180, 1 / 30.);
    EXPECT_FALSE(controller);
}

// There is nothing left that they explain.
TEST_F(PowerUps, DontFlyOffWithTheirWords) {
    for (size_t kind : {0, 2, 3}) {
        ShowSky();
        auto controller = Bring(kind);
        auto words = controller->explanationText;
        EXPECT_GT(words->GetColor().a, 0);
        if (auto crate = controller->GetInChildren<BoostPowerUp>())
            crate->DetectHit();
        else
            controller->DestroyPowerUp();
        game.PlayFor(0.6);
        EXPECT_TRUE(!words->IsActiveAndEnabled() || words->Place().LocalScale().x == 0) << kind;
    }
}

// The view moves on before everybody has read them.
TEST_F(PowerUps, HideTheirWordsBelowTheBars) {
    ShowSky();
    auto words = Bring(0)->explanationText;
    EXPECT_EQ(words->GetColor().a, 1);
    CameraController::Instance()->SetCustomCameraData(words->Place().Position() - Vec3(0, 8), 9, 0);
    game.PlayFor(0.3);
    EXPECT_EQ(words->GetColor().a, 0);
}

TEST_F(PowerUps, StandStillWhileLasersShine) {
    auto controller = Bring(0);
    Application::RunFrames(60, 1 / 30.);
    GlobalEvents::OnLaserShootingStart();
    GlobalEvents::OnLaserShootingStart();
    GlobalEvents::OnLaserShootingEnd();
    const float still = controller->increment;
    Play(0.2);
    EXPECT_EQ(controller->increment, still);
    GlobalEvents::OnLaserShootingEnd();
    Play(0.2);
    EXPECT_GT(controller->increment, still);
}

// A castle on its strip gets a portal before it. The strip goes with its owner's shot.
TEST_F(PowerUps, StripsOpenPortals) {
    for (const auto& strip : powerUps->groundPowerUps) {
        powerUps->groundPowerUps = {strip};
        auto player = powerUps->SpawnRandomGroundPowerUp();
        const bool isUnderCastles = player->type == GroundPowerUpType::Subdivision;
        if (!isUnderCastles) {
            player->Place().SetPosition({Inside(PlayingSide::Player).x, 0});
            player->SpawnSpline();
        }
        Application::RunFrames(90, 1 / 30.);
        KeepShot("strip_" + std::to_string(int(player->type)));
        EXPECT_EQ(player->castleInteractable, 0);
        ASSERT_TRUE(player->playerPowerUp);
        EXPECT_GT(player->playerPowerUp->transform.Position().x, battle->castles[0]->GetMinMaxX().y);

        powerUps->RemoveGroundPowerUp(0);
        powerUps->RemoveGroundPowerUp(1);
        EXPECT_FALSE(player->playerPowerUp);
        Application::RunFrames(60, 1 / 30.);
        EXPECT_FALSE(player);
        EXPECT_FALSE(powerUps->activePlayerGroundPowerUp);
    }
}

// The strip lies on the ground as it is after each crater.
TEST_F(PowerUps, StripsFollowTheGround) {
    powerUps->groundPowerUps.resize(1);
    auto strip = powerUps->SpawnRandomGroundPowerUp();
    strip->Place().SetPosition({});
    strip->SpawnSpline();
    const Vec2 middle = strip->middlePoint.worldPosition;
    MapController::Instance()->ActiveMap()->GetInChildren<CrateredGround>()->ProjectileTerrainHit(middle, 2);
    EXPECT_LT(strip->middlePoint.worldPosition.y, middle.y - 0.5f);
}

}  // namespace
