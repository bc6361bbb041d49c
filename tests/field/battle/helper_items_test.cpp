// What the helper items of both castles do in the course of turns.
#include "engine/physics/circle_collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/ui/image_view.h"
#include "engine/ui/ui_rect.h"
#include "field/battle/items/anti_missile_spawnable.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/help_heal.h"
#include "field/battle/items/helper_anti_missile.h"
#include "field/battle/items/helper_cannon.h"
#include "field/battle/items/helper_goo_shooter.h"
#include "field/battle/items/helper_ice_cannon.h"
#include "field/battle/items/helper_shield.h"
#include "field/battle/items/helper_slot_ui.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/combat/projectile.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/helper_item_so.h"
#include "tests/field/battle/battle_field.h"

namespace {

class HelperItems : public BattleFieldTest {
protected:
    // An item of the kind on the castle of the side.
    template <class Kind>
    Ref<Kind> Place(PlayingSide side, int level, const HelperItemSO& numbers = {}) {
        auto root = MakeObject({side == PlayingSide::Player ? -15.f : 15.f, 0});
        auto kind = SceneObject::Create("Kind", SceneObject::Create("Holder", root))->template Add<Kind>();
        item = root->template Add<General_CastleHelperItem>();
        item->helperItem = kind;
        item->helperItemSO = std::make_shared<HelperItemSO>(numbers);
        if constexpr (std::is_base_of_v<HelperGun, Kind>) {
            kind->muzzle = kind->Object();
            kind->projectileData = MakeBall();
        }
        item->Init(side, nullptr, level);
        return kind;
    }
    static std::shared_ptr<ProjectileData> MakeBall() {
        auto ball = std::make_shared<ProjectileData>();
        ball->projectileName = "Ball";
        ball->mass = 1;
        ball->gObject = SceneObject::CreateTemplate("Ball");
        ball->gObject->Add<RigidBody>();
        ball->gObject->Add<CircleCollider>()->SetTrigger(true);
        ball->gObject->Add<Projectile>();
        return ball;
    }
    void EndTurn(PlayingSide side) {
        battle->currentPlayerIndex = int(side);
        GlobalEvents::onTurnEnd(side);
    }

    Ref<General_CastleHelperItem> item;
};

TEST_F(HelperItems, GrowWithTheirLevelWhereverItIsCountedFrom) {
    const HelperItemSO numbers{.baseAmmo = 2, .ammoIncPerLevel = 1, .baseStat = 0.5f, .statIncreasePerLevel = 0.25f};
    struct Case {
        int passed, stored, ammo;
        float stat;
    };
    // An opponent's items count from 0, the player's from 1.
    for (auto [passed, stored, ammo, stat] : {Case{0, 0, 2, 0.5f}, {1, 0, 2, 0.5f}, {3, 2, 4, 1}, {5, 4, 6, 1.5f}}) {
        auto heal = Place<HelpHeal>(PlayingSide::Player, passed, numbers);
        EXPECT_EQ(item->level, stored);
        EXPECT_EQ(item->maxAmmo, ammo);
        EXPECT_FLOAT_EQ(heal->healFraction, stat);
    }
}

TEST_F(HelperItems, RechargeForTurnsOfTheirOwner) {
    Place<HelpHeal>(PlayingSide::Player, 1, {.baseAmmo = 2, .baseTurnCooldown = 2});
    item->ReduceAmmo();
    EXPECT_TRUE(item->active);
    item->ReduceAmmo();
    EXPECT_FALSE(item->active);
    for (int turn = 0; turn < 2; ++turn) {
        EndTurn(PlayingSide::Enemy);
        EndTurn(PlayingSide::Player);
        EXPECT_FALSE(item->active) << "after turn " << turn;
    }
    item->canIncreaseCooldown = false;
    EndTurn(PlayingSide::Player);
    EXPECT_FALSE(item->active) << "nothing counts while it is held";
    item->canIncreaseCooldown = true;
    EndTurn(PlayingSide::Player);
    EXPECT_TRUE(item->active);
    EXPECT_EQ(item->currentAmmo, 2);
}

// It fills while the item recharges.
TEST_F(HelperItems, HaveAFullRingWheneverTheyAreArmed) {
    Place<HelpHeal>(PlayingSide::Player, 1, {.baseTurnCooldown = 2});
    auto plate = MakeObject({})->Add<HelperSlotUI>();
    plate->coolDownShading = MakeObject({});
    plate->Object()->Add<UiRect>();
    const auto ring = plate->coolDownFillImage = plate->Object()->Add<ImageView>();
    item->helperSlotUI = plate;
    for (int turn = 0; turn < 9; ++turn) {
        if (turn == 3) item->ReduceAmmo();
        EndTurn(PlayingSide::Player);
        EXPECT_EQ(ring->Fill() == 1, item->active) << "after turn " << turn;
    }
    EXPECT_TRUE(item->active);
}

TEST_F(HelperItems, SufferWithTheCastlesFoot) {
    Place<HelpHeal>(PlayingSide::Enemy, 0);
    item->maxHealth = item->currentHealth = 100;
    GlobalEvents::onBottomPartHit(PlayingSide::Player, 1);
    EXPECT_FLOAT_EQ(item->currentHealth, 100);
    GlobalEvents::onBottomPartHit(PlayingSide::Enemy, 1);
    EXPECT_FLOAT_EQ(item->currentHealth, 85);
    GlobalEvents::onBottomPartHit(PlayingSide::Enemy, 0);
    EXPECT_FLOAT_EQ(item->currentHealth, 83);
    GlobalEvents::onBottomPartHit(PlayingSide::Enemy, 50);
    EXPECT_FALSE(item) << "it was shot to pieces";
}

// A shot ends when all that was announced has landed, the helpers' included.
TEST_F(HelperItems, CannonFiresWithItsSideAndIsWaitedFor) {
    Place<HelperCannon>(PlayingSide::Player, 1);
    BeginTurn(PlayingSide::Player);
    GlobalEvents::onEnemyFireWeapon();
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    GlobalEvents::onPlayerFireWeapon();
    Shoot();
    EXPECT_EQ(battle->shots->projectilesAmount, 2);
    PlayFor(0.5);
    auto balls = SceneObject::FindAll<Projectile>();
    ASSERT_EQ(balls.size(), 1u);
    EXPECT_GT(balls[0]->rb->Velocity().x, 15) << "at the other castle";
    battle->shots->ProjectileDestroyed();
    EXPECT_TRUE(endedTurns.empty());
    balls[0]->OnProjectileHit(false, false);
    EXPECT_EQ(endedTurns, std::vector{PlayingSide::Player});

    GlobalEvents::onPlayerFireWeapon();
    EXPECT_EQ(battle->shots->projectilesAmount, 0) << "it has no shot left";
}

TEST_F(HelperItems, WhatNeverFliesIsGivenBack) {
    Place<HelperGooShooter>(PlayingSide::Player, 1);
    BeginTurn(PlayingSide::Player);
    GlobalEvents::onPlayerFireWeapon();
    Shoot();
    EXPECT_EQ(battle->shots->projectilesAmount, 2);
    PlayFor(0.2);
    item->DestroyItemPermanently();
    EXPECT_EQ(battle->shots->projectilesAmount, 1) << "the shooter fell before it had fired";
    battle->shots->ProjectileDestroyed();
    EXPECT_EQ(endedTurns, std::vector{PlayingSide::Player});
}

TEST_F(HelperItems, GunsOfBothSidesPointAtTheirAim) {
    for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
        auto gun = Place<HelperIceCannon>(side, 1);
        const float forward = side == PlayingSide::Player ? 1.f : -1.f;
        const Vec2 aim = Vec2(forward, 0.5f).Normalized();
        gun->AimCannonToward(aim, gun->Object(), side == PlayingSide::Enemy);
        PlayFor(0.4);
        const Vec2 barrel = gun->Place().ToWorld({1, 0, 0}).XY() - gun->Place().Position().XY();
        EXPECT_NEAR(barrel.x, aim.x, 0.01f);
        EXPECT_NEAR(barrel.y, aim.y, 0.01f);
    }
}

TEST_F(HelperItems, HealTheWoundedOnly) {
    Place<HelpHeal>(PlayingSide::Player, 1, {.baseAmmo = 3, .baseStat = 0.4f});
    std::vector<Ref<AgentHealth>> soldiers;
    for (const auto& soldier : UnitsController::Instance()->playerUnits) {
        auto health = soldier->Object()->Add<AgentHealth>();
        health->agent = soldier;
        health->maxHealth = health->health = 100;
        soldier->agentHealth = health;
        soldiers.push_back(health);
    }
    GlobalEvents::onTurnStart(PlayingSide::Player);
    PlayFor(0.5);
    EXPECT_EQ(item->currentAmmo, 3) << "nobody was hurt";
    soldiers[0]->health = 30;
    soldiers[1]->health = 90;
    GlobalEvents::onTurnStart(PlayingSide::Player);
    PlayFor(0.5);
    EXPECT_FLOAT_EQ(soldiers[0]->health, 70);
    EXPECT_FLOAT_EQ(soldiers[1]->health, 100);
    EXPECT_EQ(item->currentAmmo, 2);
}

class Shields : public HelperItems {
protected:
    Shields() {
        shields = Place<HelperShield>(PlayingSide::Player, 1, {.baseAmmo = 2});
        auto wall = SceneObject::CreateTemplate("Wall");
        auto shield = wall->Add<ShieldSpawnable>();
        shield->sr = SceneObject::Create("Picture", wall);
        shield->col = wall->Add<CircleCollider>();
        shields->helperGeneratedShieldPrefab = wall;
    }
    Ref<HelperShield> shields;
};

TEST_F(Shields, StandForTheOpponentsTurnUntilTheyBreak) {
    EndTurn(PlayingSide::Player);
    auto wall = SceneObject::Find<ShieldSpawnable>();
    ASSERT_TRUE(wall);
    EXPECT_TRUE(item->defenseCurrentlyActive);
    EXPECT_EQ(item->currentAmmo, 1);
    GlobalEvents::onTurnStart(PlayingSide::Enemy);
    EXPECT_TRUE(wall->col->IsEnabled());
    GlobalEvents::onTurnStart(PlayingSide::Player);
    EXPECT_FALSE(wall->col->IsEnabled()) << "its own side shoots through it";
    EndTurn(PlayingSide::Player);
    EXPECT_EQ(SceneObject::FindAll<ShieldSpawnable>().size(), 1u);

    wall->maxHP = wall->_hp = 5;
    wall->ApplyDamage(0.2f);
    EXPECT_FLOAT_EQ(wall->_hp, 4) << "every hit takes at least one";
    wall->ApplyDamagePercent(0.8f);
    EXPECT_FALSE(item->defenseCurrentlyActive);
    EXPECT_FALSE(shields->isShieldUp);
    PlayFor(0.3);
    EXPECT_FALSE(wall);
}

TEST_F(HelperItems, InterceptorsSpreadOverAllTargets) {
    auto launcher = Place<HelperAntiMissile>(PlayingSide::Player, 1, {.baseAmmo = 2, .baseStat = 2.9f});
    launcher->missilePrefab = SceneObject::CreateTemplate("Interceptor");
    launcher->missilePrefab->Add<AntiMissileSpawnable>();
    GlobalEvents::onEnemyFireWeapon();
    auto ball = MakeBall();
    for (float y : {2.f, 6.f}) {
        auto shot = Instantiate(ball->gObject, {10, y, 0})->Get<Projectile>();
        shot->Init({-1, 0, 0}, 3, ball, 0, PlayingSide::Enemy);
    }
    PlayFor(0.1);
    ASSERT_EQ(launcher->spawnedMissiles.size(), 2u);
    EXPECT_FALSE(item->active) << "each interceptor is a shot";
    PlayFor(0.3);
    EXPECT_NE(launcher->spawnedMissiles[0]->target, launcher->spawnedMissiles[1]->target);
    PlayFor(5);
    EXPECT_EQ(launcher->activeMissiles, 0);
    EXPECT_FALSE(item->defenseCurrentlyActive);
}

// A beam is nothing to hunt, and the next thing that flies may be the ice of their own castle.
TEST_F(HelperItems, InterceptorsWaitForTheNextShotAfterABeam) {
    auto launcher = Place<HelperAntiMissile>(PlayingSide::Player, 1, {.baseStat = 1});
    launcher->missilePrefab = SceneObject::CreateTemplate("Interceptor");
    launcher->missilePrefab->Add<AntiMissileSpawnable>();
    auto ball = MakeBall();
    for (bool isBeam : {true, false}) {
        GlobalEvents::onEnemyFireWeapon();
        PlayFor(0.5);
        if (isBeam) GlobalEvents::onTurnStart(PlayingSide::Player);
        Instantiate(ball->gObject, {10, 2, 0})->Get<Projectile>()->Init({-1, 0, 0}, 3, ball, 0, PlayingSide::Enemy);
        PlayFor(0.5);
        EXPECT_EQ(launcher->spawnedMissiles.empty(), isBeam);
        EXPECT_EQ(item->active, isBeam);
    }
}

TEST_F(HelperItems, InterceptorsMeetWhatPassesThemBetweenTwoFrames) {
    auto shot = MakeObject({0, 8});
    auto interceptor = MakeObject({0, 5})->Add<AntiMissileSpawnable>();
    interceptor->Init(shot, nullptr, 0);
    Frames(3);
    shot->transform.SetPosition({1, 5});
    Frames(1, 0.02);
    ASSERT_TRUE(interceptor);
    shot->transform.SetPosition({-1, 5});
    Frames(1, 0.02);
    EXPECT_FALSE(interceptor);
}

// Frames may be so long that a shot leaps over a shield into the wall behind it.
TEST_F(HelperItems, ShieldsStopWhatFliesFast) {
    auto wall = MakeObject({12, 5});
    wall->layer = Layers::EnemyCastle;
    wall->Add<CircleCollider>()->SetCircle({}, 0.7f);
    auto shield = MakeObject({10.5f, 5})->Add<ShieldSpawnable>();
    shield->Object()->layer = Layers::Shield;
    shield->col = shield->Object()->Add<CircleCollider>();
    shield->playingSide = PlayingSide::Enemy;
    shield->maxHP = shield->_hp = 1000;
    auto ball = MakeBall();
    ball->damage = 10;
    ball->checkerDistance = 0.3f;
    for (float start : {0.f, 0.4f, 0.8f, 1.2f, 1.6f}) {
        auto shot = Instantiate(ball->gObject, {start, 5, 0})->Get<Projectile>();
        shot->Init({1, 0, 0}, 40, ball, 0, PlayingSide::Player);
        const float whole = shield->_hp;
        Frames(8, 0.05);
        EXPECT_LT(shield->_hp, whole) << "from " << start;
        EXPECT_LT(shot->Place().Position().x, 10.6f);
    }
}

// Whoever owns it: what it has swallowed comes out at the other castle.
TEST_F(HelperItems, PortalsSendShotsBack) {
    for (PlayingSide owner : {PlayingSide::Player, PlayingSide::Enemy}) {
        const float ahead = owner == PlayingSide::Player ? 1.f : -1.f;
        auto portal = MakeObject({-10 * ahead, 5})->Add<PortalSpawnable>();
        portal->sr = MakeObject({-10 * ahead, 5}, portal->Object());
        portal->sr->layer = Layers::Portal;
        portal->sr->Add<CircleCollider>();
        portal->spawnPosition = MakeObject({-10 * ahead, 5}, portal->Object());
        portal->Init(owner, 1, nullptr);
        auto ball = MakeBall();
        battle->currentPlayerIndex = owner == PlayingSide::Player ? 1 : 0;
        auto shot = Instantiate(ball->gObject, {-5 * ahead, 6, 0})->Get<Projectile>();
        shot->Init({-ahead, 0, 0}, 20, ball, 0);
        PlayFor(1.5);
        ASSERT_EQ(portal->projectileReflectionData.size(), 1u);

        battle->currentPlayerIndex = int(owner);
        (owner == PlayingSide::Player ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)();
        PlayFor(0.3);
        auto back = SceneObject::FindAll<Projectile>();
        ASSERT_EQ(back.size(), 1u);
        EXPECT_GT(back[0]->rb->Velocity().x * ahead, 15);
        EXPECT_EQ(back[0]->playingSide, owner);
        Destroy(back[0]->Object());
        PlayFor(6);
    }
}

}  // namespace
