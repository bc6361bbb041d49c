#pragma once
#include "core/save/game_data_manager.h"
#include "core/save/save_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "field/bots/ballistics.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/projectile_damage_show_controller.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"
#include "scenes/battlefield/battlefield.h"
#include "scenes/shots/shots.h"
#include "tests/scenes/castle/castle_yard.h"
#include "tests/scenes/player.h"
#include "tests/scenes/units/unit_yard.h"

// Two castles on real ground, and everything that can be fired. Nobody's turn ever ends.
class FiringRange : public PlayerTest {
protected:
    FiringRange() {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
        camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        controllers = SceneObject::Create("Controllers");
        Add<CastleHealthController>();
        battle = Add<BattleController>();
        aim = Add<ProjectileController>();
        auto marks = Add<ProjectileDamageShowController>();
        auto maps = Add<MapController>();
        Add<FlamethrowerPoolingController>()->Init();
        AddBattlefield(controllers);
        AddShots(controllers);
        aim->freeFireTestingMode = true;
        aim->Init();
        marks->Init();
        MakeGround(*maps);
        units.emplace();
        castleYard.emplace();
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) battle->castles[size_t(side)] = Build(side);
        LookAt({0, 3}, 8);
        camera->SetEnabled(false);
        Play(0.5);
    }

    // Drawing takes most of the time, so the camera only looks when a picture is kept.
    void KeepShot(const std::string& name) {
        camera->SetEnabled(true);
        PlayerTest::KeepShot(name);
        camera->SetEnabled(false);
    }
    void LookAt(Vec2 place, float size) {
        camera->Place().SetPosition(place);
        camera->size = size;
    }

    // One of the player's soldiers, in front of the castle's first room.
    Ref<Agent> AddSoldier(const std::string& id) {
        auto soldier = units->Add(id, {-distance + 2.4f, Ground(-distance + 2.4f) + 2});
        aim->TriggerCanFire(true, soldier);
        return soldier;
    }

    // Pulls as far and in the direction that it takes to reach the place, and lets go.
    void FireAt(const std::string& unit, Vec2 target) {
        const ProjectileData& data = *AddSoldier(unit)->unitData->projectileData;
        const float gravity = -Physics::World().gravity.y * data.gravityScale;
        Vec2 direction;
        float speed = data.minMaxForce.y;
        if (gravity <= 0)
            direction = AimWithoutWeight(target, speed, gravity);
        else
            EXPECT_TRUE(Ballistics::TryGetLaunchData(aim->firingPosition.XY(), target, data.minMaxForce.x,
                                                     data.minMaxForce.y, gravity, direction, speed));
        const float length =
            Remap(speed, data.minMaxForce.x, data.minMaxForce.y, aim->minMaxDistance.x, aim->minMaxDistance.y);
        const Vec2 pull = direction * (-length * Canvas::PixelsPerUnit());
        Pull(pull);
        Input::TellTouch(0, Touch::Phase::Ended, start + pull);
        Play(1 / 60.);
    }
    // What falls upwards has to begin below its target, and what doesn't fall flies straight at it.
    Vec2 AimWithoutWeight(Vec2 target, float speed, float gravity) const {
        const Vec2 way = target - aim->firingPosition.XY();
        const float seconds = way.x / speed;
        return Vec2(way.x, way.y + 0.5f * gravity * seconds * seconds).Normalized();
    }
    void Pull(Vec2 pull) {
        Input::TellTouch(0, Touch::Phase::Began, start);
        Play(1 / 60.);
        Input::TellTouch(0, Touch::Phase::Moved, start + pull);
        Play(2 / 60.);
    }

    void RebuildEnemyCastle() {
        auto& castle = battle->castles[1];
        Ref<SceneObject> rig = castle->Object();
        while (rig->Parent()) rig = rig->Parent();
        Destroy(rig);
        castle = Build(PlayingSide::Enemy);
    }

    float Ground(float x) const {
        float y = 0;
        MapController::Instance()->TryGetTerrainYAtX(x, y);
        return y;
    }

    static constexpr float distance = 11;  // of the castles from the middle
    Vec2 start{700, 420};
    Ref<SceneObject> controllers;
    Ref<Camera> camera;
    Ref<BattleController> battle;
    Ref<ProjectileController> aim;
    std::optional<UnitYard> units;
    std::optional<CastleYard> castleYard;

private:
    template <class T>
    Ref<T> Add() {
        auto controller = SceneObject::Create("Controller", controllers)->Add<T>();
        if constexpr (std::is_same_v<T, CastleHealthController> || std::is_same_v<T, BattleController>)
            controller->Init();
        return controller;
    }
    static void MakeGround(MapController& maps) {
        maps.Init();
        maps.mapIndex = MapController::Hills;
        auto hills = maps.maps[MapController::Hills]->Get<TobrinProceduralTerrain>();
        hills->seed = 77;
        hills->useRandomSeed = false;
        Random::Seed(5);
        maps.InitMap();
        maps.SetProps(0);
    }
    Ref<CastleManager> Build(PlayingSide side) {
        const float x = side == PlayingSide::Player ? -distance : distance;
        auto castle = CastleYard::Build({x, Ground(x) + 1}, CastleYard::Grown(12, 2), side);
        CastleYard::Bake(castle);
        return castle;
    }
};
