// How single kinds of shots behave, from both sides.
#include <gmock/gmock.h>

#include "core/localization/localization.h"
#include "engine/math/direction.h"
#include "engine/physics/box_collider.h"
#include "engine/ui/label.h"
#include "field/battle/items/goo_splat_point.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battlefield/hexa_array.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/infection_projectile.h"
#include "field/combat/shots/laser_man_timer.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/shots/pirate_ship.h"
#include "field/combat/shots_in_air.h"
#include "home/shell/settings_panel.h"
#include "tests/scenes/real_battle.h"
#include "tests/scenes/units/unit_yard.h"
#include "ui/panel_controller.h"

namespace {

class ShotBehaviour : public RealBattle {
protected:
    static void PlayOn(double seconds) { GameScene::PlayFor(seconds); }
    void Begin(const std::string& unit = "Wrecker") {
        RealBattle::Begin(unit);
        strikes = PowerUpsController::instance;
    }
    // Between the castles, so high above the ground.
    Vec2 Middle(float height) const {
        const float x = (Castle(PlayingSide::Player)->GetMinMaxX().y + Castle(PlayingSide::Enemy)->GetMinMaxX().x) / 2;
        return {x, Ground(x) + height};
    }

    Ref<PowerUpsController> strikes;
};

TEST_F(ShotBehaviour, SpikesLeaveInEightDirectionsAndLiveShortly) {
    Begin();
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

TEST_F(ShotBehaviour, NapalmFallsFourTimesASecond) {
    Begin();
    Throw("Napalm", Middle(18), {2, 9});
    PlayOn(1.1);  // its hatch opens after half a second
    EXPECT_EQ(battle->shots->projectilesAmount, 1 + 3);
    PlayUntilAllHaveEnded(20);
}

TEST_F(ShotBehaviour, ATapLetsTheSpikeOpen) {
    Begin();
    auto spike = Throw("Spike", Middle(9), {10, 8});
    PlayOn(0.3);
    EXPECT_FALSE(spike->triggeredSpike);
    Tap({0, 0});
    EXPECT_TRUE(spike->triggeredSpike);
    EXPECT_GE(battle->shots->projectilesAmount, 8);
    PlayUntilAllHaveEnded(8);
}

// It flies through everything until the player wants it to burst.
TEST_F(ShotBehaviour, AFireworkBurstsAtATap) {
    Begin();
    const int whole = Standing(PlayingSide::Enemy);
    auto firework = Throw("Burster", Before(PlayingSide::Enemy, 3, 4), {14, 3});
    PlayOn(0.4);
    ASSERT_TRUE(firework && !firework->detectedHit);
    EXPECT_EQ(Standing(PlayingSide::Enemy), whole);
    Tap({0, 0});
    EXPECT_TRUE(firework->detectedHit);
    PlayUntilAllHaveEnded(3);
    EXPECT_LT(Standing(PlayingSide::Enemy), whole);
}

TEST_F(ShotBehaviour, ATapOnAWindowSetsNothingOff) {
    Begin("LaserMan");
    FireAt(Inside(PlayingSide::Enemy));
    const auto drone = SceneObject::Find<LaserShooterProjectile>();
    const auto isHovering = [&] { return drone->reachedDestinationIndex == LaserShooterProjectile::Hovering; };
    ASSERT_TRUE(game.PlayUntil(5, isHovering));
    auto firework = Throw("Burster", Middle(9), {2, 8}), spike = Throw("Spike", Middle(9), {2, 8});
    auto settings = PanelController::Find<SettingsPanel>();
    settings->Open();
    PlayOn(0.3);
    Tap({0, 0});
    EXPECT_FALSE(firework->detectedHit);
    EXPECT_FALSE(spike->triggeredSpike);
    EXPECT_TRUE(isHovering());
    settings->Close();
    Tap({0, 0});
    EXPECT_FALSE(isHovering()) << "it waits for a tap";
}

TEST_F(ShotBehaviour, AMagesOrbsBurstTogether) {
    Begin();
    Throw("Mage", Before(PlayingSide::Enemy, 11, 8), {14, 4});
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
    Begin();
    auto near = UnitYard::Add("Bomber", Middle(3), PlayingSide::Enemy);
    auto far = UnitYard::Add("Bomber", Middle(12), PlayingSide::Enemy);
    Throw("Bard", Middle(1), {0, -5});
    PlayUntilAllHaveEnded(3);
    EXPECT_EQ(near->unitStatus, UnitStatus::DANCING);
    EXPECT_EQ(far->unitStatus, UnitStatus::NORMAL);
}

TEST_F(ShotBehaviour, DancersCannotAim) {
    Begin();
    const auto aim = ProjectileController::Instance();
    aim->tempAgent->SetUnitStatus(UnitStatus::DANCING);
    game.Pull({-200, 0});
    float lowest = 0, highest = 0;
    EXPECT_FALSE(game.PlayUntil(4, [&] {
        lowest = std::min(lowest, AngleOf(aim->shootDir));
        highest = std::max(highest, AngleOf(aim->shootDir));
        return !aim->enoughForceToFire;
    }));
    EXPECT_LT(lowest, -10);
    EXPECT_GT(highest, 10);
    game.LetGo({-200, 0});
    ASSERT_TRUE(game.PlayUntil(20, [&] { return battle->CurrentSide() == PlayingSide::Enemy; }));
    EXPECT_EQ(aim->tempAgent->unitStatus, UnitStatus::NORMAL) << "the music is over";

    const auto opponent = EnemyAimController::Instance();
    opponent->shootingAgent = UnitsController::Instance()->enemyUnits.front();
    opponent->shootingAgent->SetUnitStatus(UnitStatus::DANCING);
    Vec3 way(-1, 0);
    opponent->ApplyBotDancingWobble(way);
    EXPECT_GT(AngleOf({-way.x, way.y}), 30) << "he fires too high";
}

TEST_F(ShotBehaviour, TheFistSeeksWhoStandsFree) {
    Begin();
    auto target = UnitYard::Add("Bomber", Middle(12), PlayingSide::Enemy);
    ASSERT_TRUE(UnitsController::IsExposed(target, PlayingSide::Enemy));
    Throw("Robot", Middle(17) - Vec2(7, 0), {12, 0});
    PlayUntilAllHaveEnded(6);
    EXPECT_LT(target->agentHealth->health, target->agentHealth->maxHealth);
}

TEST_F(ShotBehaviour, AShipFiresEachCannonTwice) {
    Begin();
    strikes->TriggerPirateShip(0, Inside(PlayingSide::Enemy), PlayingSide::Player);
    auto ship = SceneObject::Find<PirateShip>();
    for (int i = 0; i < 200 && !ship->reachedPosition; ++i) PlayOn(0.05);
    std::vector<Ref<SceneObject>> balls;
    for (int i = 0; i < 180; ++i) {
        PlayOn(1 / 60.);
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
    Begin();
    auto infection = Throw("Infection", Inside(PlayingSide::Enemy) + Vec2(0, 7), {0, -8})->Get<InfectionProjectile>();
    for (int i = 0; i < 40 && infection->directions.empty(); ++i) PlayOn(0.05);
    const auto& ways = infection->directions;
    ASSERT_EQ(ways.size(), 4u);
    for (size_t i = 0; i < 4; ++i)
        for (size_t j = 0; j < i; ++j) EXPECT_LT(Dot(ways[i], ways[j]), std::cos(ToRadians(31.9f)));
    PlayUntilAllHaveEnded(4);
}

// They always hurt by three quarters, and more only near their middle.
TEST_F(ShotBehaviour, SpotsOfAnInfectionHurtAllWhoStandInThem) {
    constexpr float size = 4;
    Begin();
    for (const auto& [distanceInSizes, share] :
         {std::pair{0.05f, 1.f}, {0.2f, 0.8333f}, {0.25f, 0.75f}, {0.45f, 0.75f}, {0.55f, 0.f}}) {
        const Vec2 feet{0, 12}, middle = feet + Vec2(distanceInSizes * size, 0.6f);
        auto target = UnitYard::Add("Bomber", feet, PlayingSide::Enemy);
        auto spot = Throw("Infection", middle, {});
        spot->damageProjectile = 20;
        spot->CustomStamp(size, middle);
        EXPECT_NEAR(target->agentHealth->maxHealth - target->agentHealth->health, share * 20, 0.02f) << distanceInSizes;
        Destroy(target->Object());
        Destroy(spot->Object());
    }
}

// Of another turn: until then, more ice only comes on top.
TEST_F(ShotBehaviour, IceIsSetOffByTheNextShot) {
    Begin();
    const auto fire = [&](const char* shot) {
        Throw(shot, Inside(PlayingSide::Enemy) - Vec2(6, 0), {20, 2});
        PlayOn(4);
    };
    fire("IceBlasterProjectile");
    auto ice = SceneObject::Find<HexaArray>();
    ASSERT_TRUE(ice);
    EXPECT_GT(ice->Object()->ChildCount(), 8);
    fire("IceBlasterProjectile");
    EXPECT_TRUE(ice);
    const int standing = Standing(PlayingSide::Enemy);
    ++battle->turnCounter;
    fire("WreckerBomb");
    EXPECT_FALSE(ice);
    EXPECT_LT(Standing(PlayingSide::Enemy), standing);
}

TEST_F(ShotBehaviour, GooIsSetOffByTheNextShot) {
    Begin();
    const Vec2 before = Inside(PlayingSide::Enemy) - Vec2(6, 0);
    Throw("GooBall", before, {16, 0});
    PlayOn(3);  // what has met no wall is gone by then
    const auto drops = SceneObject::FindAll<GooSplatPoint>();
    ASSERT_FALSE(drops.empty());
    Throw("WreckerBomb", {before.x, drops.front()->Place().Position().y}, {25, 0});
    PlayOn(2);
    EXPECT_TRUE(SceneObject::FindAll<GooSplatPoint>().empty());
}

TEST_F(ShotBehaviour, IceLiesAsItsTemplateSays) {
    Begin();
    const auto lay = [&](const std::function<void(HexaArray&)>& change) {
        auto ice = Instantiate(strikes->freezeHexGO, Inside(PlayingSide::Enemy))->Get<HexaArray>();
        change(*ice);
        ice->Spawn(PlayingSide::Player, nullptr, 0, 0);
        return ice;
    };
    const auto usual = lay([](HexaArray&) {});
    const auto round = lay([](HexaArray& ice) { ice.clipToWorldCircle = true, ice.worldRadius = 1; });
    const auto upright = lay([](HexaArray& ice) { ice.orientation = HexaArray::Orientation::PointyTop; });
    const auto twice = lay([](HexaArray& ice) { ice.clearChildrenBeforeSpawn = false; });
    for (const auto& ice : {usual, twice}) ice->Spawn(PlayingSide::Player, nullptr, 0, 0);
    PlayOn(0.1);
    EXPECT_EQ(twice->Object()->ChildCount(), 2 * usual->Object()->ChildCount());
    EXPECT_LT(round->Object()->ChildCount(), usual->Object()->ChildCount());
    for (const auto& tile : round->Object()->Children()) EXPECT_LE(tile->transform.LocalPosition().Length(), 1.001f);
    const float beside = std::sqrt(3.f) * upright->hexSize;
    EXPECT_TRUE(std::ranges::any_of(upright->Object()->Children(), [&](const auto& tile) {
        return Distance(tile->transform.LocalPosition(), Vec3(beside, 0)) < 0.001f;
    }));
}

// Whoever hides the castle meanwhile finds the chain going on.
TEST_F(ShotBehaviour, IceThatWasHiddenBurstsToItsEnd) {
    Begin();
    strikes->TriggerFreeze(0, Inside(PlayingSide::Enemy), PlayingSide::Player, nullptr, 1);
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

TEST_F(ShotBehaviour, AHolyBombBouncesUntilTheChoirEnds) {
    Begin();
    auto bomb = Throw("Holy Bomb", Middle(5), {6, -6});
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

TEST_F(ShotBehaviour, AHolyBombLeavesItsCastleFromTheRearmostRoom) {
    Begin();
    for (const PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
        const Vec2 x = Castle(side)->GetMinMaxX();
        const float forwards = side == PlayingSide::Player ? 1 : -1;
        const float rear = forwards > 0 ? x.x : x.y, front = forwards > 0 ? x.y : x.x;
        const auto bomb =
            Throw("Holy Bomb", {rear + forwards, Castle(side)->GetMinMaxY().x + 0.7f}, {8 * forwards, 4}, side);
        EXPECT_TRUE(game.PlayUntil(1.5, [&] { return (bomb->Place().Position().x - front) * forwards > 1; }));
    }
}

TEST_F(ShotBehaviour, ADroneCountsDownInThePlayersLanguage) {
    Quillon::Distribution::Localization::ForceLanguage("DE");
    Begin();
    auto timer = LaserManTimer::Instance;
    timer->timeTarget = 4;
    timer->timeTargetFactor = 3.52f;
    timer->UpdateVisual();
    Quillon::Distribution::Localization::ForceLanguage("");
    EXPECT_EQ(timer->timerText->Text(), "3,5");
}

// Wherever it bursts, also where its own way out of the field ends.
TEST_F(ShotBehaviour, AHolyBombThatFliesTooFarLosesNoShards) {
    Begin();
    for (int throws = 0; throws < 5; ++throws) {
        Throw("Holy Bomb", Inside(PlayingSide::Enemy) + Vec2(0, 15), {25, 5});
        const auto shards = [&] {
            return std::ranges::count_if(battle->shots->projectiles, [](const auto& flying) {
                return flying && flying->name.starts_with("HolyBombShard");
            });
        };
        ASSERT_TRUE(game.PlayUntil(5, [&] { return shards() > 0; }));
        PlayOn(0.04);
        EXPECT_EQ(shards(), 8);
        PlayUntilAllHaveEnded(10);
    }
}

TEST_F(ShotBehaviour, ABeamBurnsAShieldAndTheCastleBehind) {
    Begin("Pulsar");
    auto shield = SceneObject::Create("Shield")->Add<ShieldSpawnable>();
    shield->Place().SetPosition(Before(PlayingSide::Enemy, 0.5f, 5));
    shield->Object()->layer = Layers::Shield;
    auto body = shield->Object()->Add<BoxCollider>();
    body->SetBox({}, {0.5f, 8});
    shield->col = body;
    shield->playingSide = PlayingSide::Enemy;
    shield->maxHP = shield->_hp = 100000;
    const int whole = Standing(PlayingSide::Enemy);
    FireAt(Inside(PlayingSide::Enemy));
    PlayOn(1.5);
    KeepShot("beam_at_shield");
    PlayUntilAllHaveEnded(5);
    EXPECT_LT(Standing(PlayingSide::Enemy), whole);
    EXPECT_LT(shield->_hp, shield->maxHP);
}

}  // namespace
