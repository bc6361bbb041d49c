// How single kinds of shots behave, from both sides.
#include <gmock/gmock.h>

#include "engine/physics/box_collider.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battlefield/hexa_array.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/ice_block.h"
#include "field/combat/shots/infection_projectile.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/shots/pirate_ship.h"
#include "field/combat/shots_in_air.h"
#include "tests/scenes/shots/firing_range.h"

namespace {

class ShotBehaviour : public FiringRange {
protected:
    ShotBehaviour() : strikes(PowerUpsController::instance) {}

    Ref<Projectile> Throw(const char* kind, Vec2 from, Vec2 velocity, PlayingSide side = PlayingSide::Player) {
        auto data = ProjectileData::Find(kind);
        auto shot = Instantiate(data->gObject, from)->Get<Projectile>();
        battle->shots->AddProjectileToAmount(1);
        shot->Init(velocity.Normalized(), velocity.Length(), data, 0, side);
        battle->shots->AddProjectile(shot->Object(), false);
        return shot;
    }
    static void PlayOn(double seconds) { Application::RunFrames(int(seconds * 30), 1 / 30.); }
    void PlayUntilAllHaveEnded(double longest) {
        for (int i = 0; i < int(longest * 30) && battle->shots->projectilesAmount > 0; ++i) PlayOn(0.05);
        EXPECT_EQ(battle->shots->projectilesAmount, 0);
    }

    Ref<PowerUpsController> strikes;
};

TEST_F(ShotBehaviour, SpikesLeaveInEightDirectionsAndLiveShortly) {
    strikes->TriggerSpike(0, {0, 40}, PlayingSide::Player);
    ASSERT_EQ(battle->shots->projectiles.size(), 8u);
    const float force = strikes->spikeHelperProjectile->minMaxForce.y;
    for (size_t i = 0; i < 8; ++i) {
        const float angle = ToRadians(45.f * float(i));
        const Vec2 velocity = battle->shots->projectiles[i]->Get<RigidBody>()->Velocity();
        EXPECT_LT(Distance(velocity, Vec2(std::cos(angle), std::sin(angle)) * force), 0.2f) << i;
    }
    PlayOn(2.1);
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
}

TEST_F(ShotBehaviour, ATapLetsTheSpikeOpen) {
    auto spike = Throw("Spike", {-4, 9}, {10, 8});
    PlayOn(0.3);
    EXPECT_FALSE(spike->triggeredSpike);
    Tap({0, 0});
    EXPECT_TRUE(spike->triggeredSpike);
    EXPECT_GE(battle->shots->projectilesAmount, 8);
    PlayUntilAllHaveEnded(8);
}

// It flies through everything until the player wants it to burst.
TEST_F(ShotBehaviour, AFireworkBurstsAtATap) {
    const int whole = CastleYard::StandingPixels(battle->castles[1]);
    auto firework = Throw("Burster", {distance - 6, Ground(distance) + 2}, {14, 3});
    PlayOn(0.4);
    ASSERT_TRUE(firework && !firework->detectedHit);
    EXPECT_EQ(CastleYard::StandingPixels(battle->castles[1]), whole);
    Tap({0, 0});
    EXPECT_TRUE(firework->detectedHit);
    PlayUntilAllHaveEnded(3);
    EXPECT_LT(CastleYard::StandingPixels(battle->castles[1]), whole);
}

TEST_F(ShotBehaviour, AMagesOrbsBurstTogether) {
    Throw("Mage", {-3, 8}, {14, 4});
    PlayOn(0.9);
    const size_t laid = strikes->mageOrbs.size();
    EXPECT_GE(laid, 3u);
    for (size_t i = 1; i < laid; ++i)
        EXPECT_NEAR(
            Distance(strikes->mageOrbs[i]->transform.Position(), strikes->mageOrbs[i - 1]->transform.Position()), 2,
            0.01f);
    PlayUntilAllHaveEnded(15);
    EXPECT_TRUE(strikes->mageOrbs.empty());
}

TEST_F(ShotBehaviour, MusicMakesUnitsDance) {
    auto near = units->Add("Bomber", {3, Ground(3) + 3}, PlayingSide::Enemy);
    auto far = units->Add("Bomber", {11, Ground(11) + 8}, PlayingSide::Enemy);
    Throw("Bard", {3, Ground(3) + 1}, {0, -5});
    PlayUntilAllHaveEnded(3);
    EXPECT_EQ(near->unitStatus, UnitStatus::DANCING);
    EXPECT_EQ(far->unitStatus, UnitStatus::NORMAL);
}

TEST_F(ShotBehaviour, TheFistSeeksWhoStandsFree) {
    auto target = units->Add("Bomber", {2, 12}, PlayingSide::Enemy);
    ASSERT_TRUE(UnitsController::IsExposed(target, PlayingSide::Enemy));
    Throw("Robot", {-5, 17}, {12, 0});
    PlayUntilAllHaveEnded(6);
    EXPECT_LT(target->agentHealth->health, target->agentHealth->maxHealth);
}

TEST_F(ShotBehaviour, AShipFiresEachCannonTwice) {
    strikes->TriggerPirateShip(0, {distance, 4}, PlayingSide::Player);
    auto ship = SceneObject::Find<PirateShip>();
    for (int i = 0; i < 200 && !ship->reachedPosition; ++i) PlayOn(0.05);
    std::vector<Ref<SceneObject>> balls;
    for (int i = 0; i < 60; ++i) {
        PlayOn(0.05);
        for (const auto& flying : battle->shots->projectiles)
            if (flying && flying->name.starts_with("PirateCannonball") && !std::ranges::count(balls, flying))
                balls.push_back(flying);
    }
    PlayUntilAllHaveEnded(8);
    EXPECT_GE(balls.size(), 5u);  // the fastest may be gone between two looks
    PlayOn(7);
    EXPECT_FALSE(ship);
}

TEST_F(ShotBehaviour, InfectionsSpreadWide) {
    auto infection = Throw("Infection", {distance, 9}, {0, -8})->Get<InfectionProjectile>();
    for (int i = 0; i < 40 && infection->directions.empty(); ++i) PlayOn(0.05);
    const auto& ways = infection->directions;
    ASSERT_EQ(ways.size(), 4u);
    for (size_t i = 0; i < 4; ++i)
        for (size_t j = 0; j < i; ++j) EXPECT_LT(Dot(ways[i], ways[j]), std::cos(ToRadians(31.9f)));
    PlayUntilAllHaveEnded(4);
}

// Ice of one turn waits for another shot.
TEST_F(ShotBehaviour, IceIsSetOffByTheNextShot) {
    const Vec2 wall(distance, Ground(distance) + 2.5f);
    Throw("IceBlasterProjectile", wall - Vec2(6, 0), {20, 2});
    PlayUntilAllHaveEnded(3);
    PlayOn(1);
    auto ice = SceneObject::Find<HexaArray>();
    ASSERT_TRUE(ice);
    EXPECT_GT(ice->Object()->ChildCount(), 8);
    const int standing = CastleYard::StandingPixels(battle->castles[1]);
    ice->Explode(nullptr, false, 0);
    PlayOn(3);
    EXPECT_FALSE(ice);
    EXPECT_LT(CastleYard::StandingPixels(battle->castles[1]), standing);
}

// Whoever hides the castle meanwhile finds the chain going on.
TEST_F(ShotBehaviour, IceThatWasHiddenBurstsToItsEnd) {
    const Vec2 wall(distance, Ground(distance) + 2.5f);
    strikes->TriggerFreeze(0, wall, PlayingSide::Player, nullptr, 1);
    PlayOn(1);
    auto ice = SceneObject::Find<HexaArray>();
    ice->Explode(nullptr, false, 0);
    PlayOn(0.1);
    ice->Object()->SetActive(false);
    PlayOn(0.5);
    ASSERT_TRUE(ice);
    ice->Object()->SetActive(true);
    PlayOn(3);
    EXPECT_FALSE(ice);
}

TEST_F(ShotBehaviour, TheIceCannonsBallLeavesABlockAtTheCastle) {
    Throw("IceBall", {3, Ground(3) + 2}, {1, -9}, PlayingSide::Enemy);
    PlayUntilAllHaveEnded(6);
    auto block = SceneObject::Find<IceBlock>();
    ASSERT_TRUE(block);
    EXPECT_NEAR(block->Place().Position().x, battle->castles[1]->GetMinMaxX().x, 1.5f);
    LookAt({distance, 2}, 4);
    KeepShot("ice_block");
}

TEST_F(ShotBehaviour, AHolyBombBouncesUntilTheChoirEnds) {
    auto bomb = Throw("Holy Bomb", {0, Ground(0) + 5}, {6, -6});
    Vec2 at;
    float bounced = 0;
    for (int i = 0; i < 90 && bomb && !bomb->detectedHit; ++i) {
        PlayOn(1 / 30.);
        const Vec2 before = std::exchange(at, bomb->Place().Position().XY());
        if (bomb->rb->Velocity().y > 0) bounced += Distance(before, at);
    }
    EXPECT_GT(bounced, 0.5f);
    PlayUntilAllHaveEnded(5);
}

// The wall of light bears all of it.
TEST_F(ShotBehaviour, ABeamEndsAtAShield) {
    auto shield = SceneObject::Create("Shield")->Add<ShieldSpawnable>();
    const Vec2 front(battle->castles[1]->GetMinMaxX().x - 0.5f, Ground(distance) + 2);
    shield->Place().SetPosition(front);
    shield->Object()->layer = Layers::Shield;
    auto body = shield->Object()->Add<BoxCollider>();
    body->SetBox({}, {0.5f, 8});
    shield->col = body;
    shield->playingSide = PlayingSide::Enemy;
    shield->maxHP = shield->_hp = 100000;
    const int whole = CastleYard::StandingPixels(battle->castles[1]);
    FireAt("Pulsar", {distance - 1.5f, Ground(distance) + 3});
    PlayOn(1.5);
    KeepShot("beam_at_shield");
    PlayUntilAllHaveEnded(5);
    EXPECT_EQ(CastleYard::StandingPixels(battle->castles[1]), whole);
    EXPECT_LT(shield->_hp, shield->maxHP);
}

// The other side has the same weapons.
class EnemyShots : public ShotBehaviour, public testing::WithParamInterface<const char*> {};

TEST_P(EnemyShots, StrikeThePlayersCastle) {
    battle->currentPlayerIndex = 1;
    const int whole = CastleYard::StandingPixels(battle->castles[0]);
    const Vec2 feet(distance - 2.4f, Ground(distance - 2.4f) + 2), target(-distance, Ground(-distance) + 3);
    auto shooter = units->Add(GetParam(), feet, PlayingSide::Enemy);
    auto data = shooter->unitData->projectileData;
    const float gravity = -Physics::World().gravity.y * data->gravityScale;
    const Vec2 from = feet + Vec2(-0.3f, 1.2f), way = target - from;
    const float force = data->minMaxForce.y, seconds = std::abs(way.x) / force;
    const Vec2 direction = Vec2(way.x, way.y + 0.5f * gravity * seconds * seconds).Normalized();
    Shot shot = Shot::By(shooter);
    shot.from = from;
    shot.direction = direction;
    shot.force = force;
    aim->Start(aim->InstantiateProj(shot));
    PlayUntilAllHaveEnded(20);
    PlayOn(1);
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    EXPECT_LT(CastleYard::StandingPixels(battle->castles[0]), whole);
}

INSTANTIATE_TEST_SUITE_P(Units, EnemyShots,
                         testing::Values("Napalmer", "AirStriker", "InsectMaster", "Pyro", "PoisonIvy", "LaserMan",
                                         "Pulsar", "Sunray", "Pirate", "Santa", "Fairy"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
