// Shots of every unit, from the pull to the hole in the wall.
#include "engine/draw/renderers.h"
#include "engine/math/direction.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/box_collider.h"
#include "field/battle/roster/selected_handler.h"
#include "field/battlefield/decal_spawner.h"
#include "field/castle/castle_maker.h"
#include "field/castle/damage/tower_generator.h"
#include "field/combat/projectile_damage_show_controller.h"
#include "field/combat/projectile_indicator.h"
#include "field/combat/shots/cockroach_projectile.h"
#include "field/combat/trail_controller.h"
#include "field/combat/units/confusion.h"
#include "tests/scenes/real_battle.h"
#include "tests/scenes/units/unit_yard.h"

namespace {

struct Shown {
    const char* unit;
    std::vector<double> moments;  // seconds between the pictures that are kept
};

class EveryUnit : public RealBattle, public testing::WithParamInterface<std::tuple<PlayingSide, Shown>> {};

// Whatever a shot releases, it tears the other castle open, and the battle waits for exactly as many as have flown.
TEST_P(EveryUnit, TearsWallsAndLeavesTheBattleInOrder) {
    const auto& [side, shown] = GetParam();
    const PlayingSide other = OpponentOf(side);
    Begin(shown.unit);
    const int whole = Standing(other);
    FireAt(Inside(other), side);
    EXPECT_GT(battle->shots->projectilesAmount, 0);
    const std::string name = "shot_" + std::string(shown.unit) + (side == PlayingSide::Player ? "_" : "_enemy_");
    int shot = 0;
    for (double moment : shown.moments) {
        game.PlayFor(moment);
        KeepShot(name + std::to_string(++shot));
    }
    PlayUntilAllHaveEnded(25);
    game.PlayFor(1);
    EXPECT_TRUE(std::ranges::none_of(battle->shots->projectiles, [](auto& flying) { return bool(flying); }));
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    EXPECT_TRUE(std::ranges::none_of(SceneObject::FindAll<TrailController>(), [](auto& smoke) {
        return smoke->template Get<ParticleSystem>()->IsAlive();
    })) << "it smokes on where it has burst";
    EXPECT_LT(Standing(other), whole);
    KeepShot(name + "hole");
}

INSTANTIATE_TEST_SUITE_P(
    Shots, EveryUnit,
    testing::Combine(testing::Values(PlayingSide::Player, PlayingSide::Enemy),
                     testing::Values(Shown{"Wrecker", {0.5}}, Shown{"Scout", {0.5}}, Shown{"Bomber", {0.5}},
                                     Shown{"Crow", {0.5}}, Shown{"Breacher", {0.5}}, Shown{"Poisoneer", {0.5}},
                                     Shown{"Barrager", {0.5}}, Shown{"Burrower", {0.5}}, Shown{"Saxton", {0.5}},
                                     Shown{"Vulcany", {0.5}}, Shown{"Confuser", {0.5}}, Shown{"Sniper", {0.5}},
                                     Shown{"Napalmer", {0.8, 0.4}}, Shown{"Infector", {0.6, 0.9, 0.5}},
                                     Shown{"AirStriker", {0.7, 1.2}}, Shown{"Vampire", {0.7}}, Shown{"Robot", {0.7}},
                                     Shown{"InsectMaster", {0.7, 1, 0.6}}, Shown{"Pyro", {0.4, 0.6}},
                                     Shown{"PoisonIvy", {0.7, 1.4, 1.5}}, Shown{"LaserMan", {0.7, 1.2, 3.4, 1}},
                                     Shown{"Bard", {0.7}}, Shown{"Pulsar", {0.4, 0.8}}, Shown{"Sunray", {0.7, 1.5}},
                                     Shown{"Joker", {0.7}}, Shown{"Pirate", {0.7, 2.5, 1}}, Shown{"Graviter", {0.7}},
                                     Shown{"IceBlaster", {0.7, 0.8}}, Shown{"Spike", {0.7}}, Shown{"Santa", {0.7, 1.5}},
                                     Shown{"Bishop", {0.7, 1.5, 0.6}}, Shown{"Fairy", {0.7, 1.2, 0.6}})),
    [](const auto& info) {
        const bool isPlayer = std::get<PlayingSide>(info.param) == PlayingSide::Player;
        return std::get<Shown>(info.param).unit + std::string(isPlayer ? "OfThePlayer" : "OfTheOpponent");
    });

class Shots : public RealBattle {};

TEST_F(Shots, ComeFromTheUnitWithTheOutline) {
    const auto outlined = [] {
        std::vector<std::string> units;
        for (const auto& unit : UnitsController::Instance()->playerUnits)
            if (unit->Get<SelectedHandler>()->outlineGO->IsActive()) units.push_back(unit->unitData->cardID);
        return units;
    };
    Begin("Pirate");
    EXPECT_EQ(outlined(), std::vector<std::string>{"Pirate"});
    auto other = UnitsController::Instance()->playerUnits.front();
    ASSERT_NE(other->unitData->cardID, "Pirate");
    UnitsController::Instance()->SelectUnit(other->Object());
    EXPECT_EQ(outlined(), std::vector<std::string>{other->unitData->cardID});
    FireAt(Inside(PlayingSide::Enemy));
    EXPECT_EQ(outlined(), std::vector<std::string>{});
}

// After a drive the view comes back first, and a finger may be quicker.
TEST_F(Shots, AreFiredByWhoPullsALittleTooSoon) {
    Begin();
    auto controls = CastleMoveControls::Instance();
    controls->MoveLeft();
    game.PlayFor(0.6);
    controls->targetMoveDirection = 0;
    ASSERT_TRUE(game.PlayUntil(5, [&] { return !controls->isMoving; }));
    ASSERT_FALSE(ProjectileController::Instance()->canFire);
    game.Pull({-240, -130});
    ASSERT_TRUE(game.PlayUntil(5, [&] { return game.IsPlayersTurn(); }));
    game.PlayFor(0.2);
    game.LetGo({-240, -130});
    EXPECT_TRUE(battle->shotInProgress);
}

// Also after a change of scene, which the pool of effects has lived through by now.
TEST_F(Shots, LeaveSmokeBehind) {
    Begin("Wrecker");
    FireAt(Inside(PlayingSide::Enemy));
    EXPECT_TRUE(SceneObject::Find<TrailController>());
}

// However short a tap on an arrow key is, the gun is back afterwards.
TEST_F(Shots, AreFiredAfterATapOnAKey) {
    Begin();
    for (Key key : {Key::Right, Key::Left}) {
        for (bool isDown : {true, false}) Input::TellKey(key, isDown);
        game.PlayFor(0.1);
        EXPECT_TRUE(game.PlayUntil(3, [&] { return game.IsPlayersTurn(); }));
    }
    game.Pull({-240, -130});
    game.LetGo({-240, -130});
    EXPECT_TRUE(battle->shotInProgress);
}

// The Sniper's are out of sight for eight seconds.
TEST_F(Shots, ComeDownHoweverSteepTheyAre) {
    Begin("Sniper");
    const Vec2 pull = Turned(Vec2::Right(), 86) * -300;
    game.Pull(pull);
    game.LetGo(pull);
    const auto ball = SceneObject::Find<Projectile>();
    ASSERT_TRUE(ball);
    PlayUntilAllHaveEnded(12);
    EXPECT_TRUE(ball->detectedHit);
}

TEST_F(Shots, StrikeWheels) {
    Begin();
    auto shell = Throw("WreckerBomb", Before(PlayingSide::Enemy, 2, 1), {20, 1});
    ASSERT_TRUE(game.PlayUntil(2, [&] { return shell->detectedHit; }));
    EXPECT_LT(shell->Place().Position().x, Castle(PlayingSide::Enemy)->GetMinMaxX().x + 1) << "it flies between them";
}

// Over the walls that their jar breaks on, also over those between the castles.
TEST_F(Shots, LetRoachesRunOverTheTower) {
    Begin("InsectMaster", "Tower");
    const auto tower = TowerGenerator::Instance();
    Throw("Cockroach", {tower->Place().Position().x - 6, tower->minY + 4}, {20, 0});
    std::vector<Vec2> before, now;
    const auto haveArrived = [&] {
        before = std::exchange(now, {});
        for (const auto& roach : SceneObject::FindAll<CockroachProjectile>())
            now.push_back(roach->Place().Position().XY());
        return !now.empty() && now == before;
    };
    ASSERT_TRUE(game.PlayUntil(5, haveArrived));
    EXPECT_EQ(now.size(), 4u);
    for (Vec2 place : now) {
        const auto wall = Physics::At(place, Layers::Mask({Layers::Ground}));
        EXPECT_TRUE(wall && wall->GetInParents<TowerGenerator>()) << place.x << ", " << place.y;
    }
}

// Where there is nothing to run over, their jar bursts like any ball, but at a castle's foot.
TEST_F(Shots, OfRoachesTearWallsFromTheGround) {
    Begin();
    const Vec2 foot = Castle(PlayingSide::Enemy)->castleMaker->bottomCollider->ClosestPoint({-99, -99});
    const Vec2 beside{foot.x - 2, Ground(foot.x - 2) + 1};
    for (const auto& [place, tears] : {std::pair(foot, false), {beside, true}}) {
        const int whole = Standing(PlayingSide::Enemy);
        Throw("Cockroach", place, {0, -5})->explosionDistance = 12;
        PlayUntilAllHaveEnded(3);
        EXPECT_EQ(Standing(PlayingSide::Enemy) < whole, tears);
    }
}

// Below a castle no crater may open, and still one sees that something has struck.
TEST_F(Shots, CrackTheGroundForAMoment) {
    Begin();
    const auto cracks = MapController::Instance()->ActiveMap()->GetInChildren<DecalSpawner>();
    const float x = Inside(PlayingSide::Enemy).x, height = Ground(x);
    Throw("WreckerBomb", {x, height + 0.8f}, {0, -5});
    game.PlayFor(0.5);
    EXPECT_GE(cracks->crackParent->ChildCount(), 3);
    EXPECT_EQ(Ground(x), height);
    game.PlayFor(cracks->life);
    EXPECT_EQ(cracks->crackParent->ChildCount(), 0);
}

// Full damage in the middle, a tenth at the rim, nothing beyond.
TEST_F(Shots, HurtByTheDistanceFromTheirMiddle) {
    constexpr float radius = 4;
    Begin();
    for (const auto& [distanceInRadii, share] : {std::pair{0.f, 1.f}, {0.25f, 0.55f}, {0.45f, 0.1f}, {0.55f, 0.f}}) {
        const Vec2 feet{0, 12};
        auto target = UnitYard::Add("Bomber", feet, PlayingSide::Enemy);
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
    Begin("Scout");
    game.Pull({-300, -60});
    Input::TellTouch(0, Touch::Phase::Ended, Canvas::ScreenSize() / 2 + Vec2(-300, -60) * Canvas::PixelsPerUnit());
    game.PlayFor(RunningGame::step);
    EXPECT_EQ(battle->shots->projectilesAmount, 3);
    ProjectileController::Instance()->StopAllRoutines();
    EXPECT_EQ(battle->shots->projectilesAmount, 1);
    game.PlayFor(3);
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
}

// There is one mark for each place, and the oldest moves on when all are used.
TEST_F(Shots, LeaveAFixedNumberOfMarks) {
    Begin();
    auto marks = ProjectileDamageShowController::Instance();
    for (float x : {0.f, 0.2f, 0.23f}) marks->SpawnIndicator({x, 0}, 1, PlayingSide::Enemy);
    EXPECT_EQ(marks->loopingPoolIndex, 2);
    for (int i = 2; i <= marks->poolSize; ++i) marks->SpawnIndicator({float(i), 0}, 2, PlayingSide::Player);
    auto oldest = marks->spawnedIndicators[0];
    EXPECT_LT(Distance(oldest->transform.Position().XY(), Vec2(float(marks->poolSize), 0)), 0.001f);
    EXPECT_EQ(oldest->Parent(), battle->castles[1]->Object());
    EXPECT_EQ(marks->spawnedIndicators[1]->Parent(), battle->castles[0]->Object());
}

// Beside a castle there is nothing that could be sooty.
TEST_F(Shots, LeaveSootOnlyOnWalls) {
    Begin();
    auto marks = ProjectileDamageShowController::Instance();
    const Vec2 wall = Before(PlayingSide::Enemy, 0, 3);
    marks->SpawnIndicator(wall, 3, PlayingSide::Player);
    marks->SpawnIndicator(wall - Vec2(4, 0), 3, PlayingSide::Player);
    Camera::Main()->Place().SetPosition({wall, -10});
    game.PlayFor(0.5);
    const auto soot = [&](size_t mark) { return marks->spawnedIndicators[mark]->Get<ProjectileIndicator>()->soot; };
    EXPECT_FALSE(soot(0)->mesh.indices.empty());
    EXPECT_TRUE(soot(1)->mesh.indices.empty());

    const Image sooty = Seen();
    soot(0)->SetEnabled(false);
    const Image clean = Seen();
    const auto darkened = [&](Vec2 place) {
        const Vec2 pixel = Camera::Main()->WorldToScreen(place);
        const auto red = [&](const Image& image) { return image.At(int(pixel.x), image.height - 1 - int(pixel.y)).r; };
        return red(clean) - red(sooty);
    };
    EXPECT_GT(darkened(wall + Vec2(0.4f, 0)), 30);
    EXPECT_LT(std::abs(darkened(wall - Vec2(0.4f, 0))), 10);
}

}  // namespace
