// Shots from the pull to the hole in the wall.
#include <gmock/gmock.h>

#include "field/combat/projectile_indicator.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/confusion.h"
#include "tests/scenes/shots/firing_range.h"

namespace {

class Shots : public FiringRange {};

TEST_F(Shots, AreAimedLikeWithASlingshot) {
    AddSoldier("Wrecker");
    Pull({-210, -120});
    Play(0.5);
    KeepShot("shot_aim");
    EXPECT_GT(aim->shootForce, 15);
}

TEST_F(Shots, OfEveryKindFlyAndStrike) {
    for (const std::string unit : {"Wrecker", "Scout", "Bomber", "Crow", "Breacher", "Poisoneer", "Barrager",
                                   "Burrower", "Saxton", "Vulcany", "Confuser", "Sniper"}) {
        SCOPED_TRACE(unit);
        const int whole = CastleYard::StandingPixels(battle->castles[1]);
        FireAt(unit, {distance - 1.5f, Ground(distance) + 3});
        Play(0.45);
        KeepShot("shot_" + unit + "_flight");
        EXPECT_FALSE(battle->shots->projectiles.empty());
        for (int i = 0; i < 100 && battle->shots->projectilesAmount > 0; ++i) Play(0.1);
        KeepShot("shot_" + unit + "_hit");
        EXPECT_EQ(battle->shots->projectilesAmount, 0);
        EXPECT_TRUE(battle->shots->projectiles.empty());
        Play(1.5);
        KeepShot("shot_" + unit + "_hole");
        EXPECT_LT(CastleYard::StandingPixels(battle->castles[1]), whole);
        RebuildEnemyCastle();
    }
}

// Full damage in the middle, a tenth at the rim, nothing beyond.
TEST_F(Shots, HurtByTheDistanceFromTheirMiddle) {
    constexpr float radius = 4;
    for (const auto& [distanceInRadii, share] : {std::pair{0.f, 1.f}, {0.25f, 0.55f}, {0.45f, 0.1f}, {0.55f, 0.f}}) {
        const Vec2 feet{0, 12};
        auto target = units->Add("Bomber", feet, PlayingSide::Enemy);
        auto data = ProjectileData::Find("Confuser");
        auto shot = Instantiate(data->gObject, feet + Vec2(distanceInRadii * radius, 0.6f))->Get<Projectile>();
        shot->Init({}, 0, data, 0, PlayingSide::Player);
        shot->explosionDistance = radius;
        shot->damageProjectile = 20;
        shot->hits = Physics::AllInCircle(shot->ProbePoint(), radius, shot->castleMask);
        shot->TriggerHit();
        EXPECT_NEAR(target->agentHealth->maxHealth - target->agentHealth->health, share * 20, 0.01f) << distanceInRadii;
        EXPECT_EQ(bool(target->Get<Confusion>()), share > 0);
        Destroy(target->Object());
    }
}

// Nobody may wait for a projectile that never comes.
TEST_F(Shots, GiveBackWhatTheyDidNotLaunch) {
    FireAt("Scout", {distance - 1.5f, Ground(distance) + 3});
    EXPECT_EQ(battle->shots->projectilesAmount, 3);
    Destroy(Ref<Component>(aim));
    EXPECT_EQ(battle->shots->projectilesAmount, 1);
    Play(3);
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
}

// There is one mark for each place, and the oldest moves on when all are used.
TEST_F(Shots, LeaveAFixedNumberOfMarks) {
    auto marks = ProjectileDamageShowController::Instance();
    for (float x : {0.f, 0.2f, 0.23f}) marks->SpawnIndicator({x, 0}, 1, PlayingSide::Enemy);
    EXPECT_EQ(marks->loopingPoolIndex, 2);
    for (int i = 2; i <= marks->poolSize; ++i) marks->SpawnIndicator({float(i), 0}, 2, PlayingSide::Player);
    auto oldest = marks->spawnedIndicators[0];
    EXPECT_EQ(oldest->transform.Position(), Vec3(float(marks->poolSize), 0));
    EXPECT_EQ(oldest->Parent(), battle->castles[1]->Object());
    EXPECT_EQ(marks->spawnedIndicators[1]->Parent(), battle->castles[0]->Object());
}

// Beside a castle there is nothing that could be sooty.
TEST_F(Shots, LeaveSootOnlyOnWalls) {
    auto marks = ProjectileDamageShowController::Instance();
    const float wall = battle->castles[1]->GetMinMaxX().x;
    marks->SpawnIndicator({wall, Ground(distance) + 3}, 3, PlayingSide::Player);
    marks->SpawnIndicator({wall - 4, Ground(distance) + 3}, 3, PlayingSide::Player);
    Play(0.5);
    const auto soot = [&](size_t mark) { return marks->spawnedIndicators[mark]->Get<ProjectileIndicator>()->soot; };
    const Mesh& half = soot(0)->mesh;
    EXPECT_FALSE(half.indices.empty());
    for (uint16_t corner : half.indices)
        EXPECT_GE(soot(0)->Place().ToWorld(half.vertices[corner].position).x, wall - 0.1f);
    EXPECT_TRUE(soot(1)->mesh.indices.empty());
}

}  // namespace
