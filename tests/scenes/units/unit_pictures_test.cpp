// How units look: large and small, aiming, and at their end.
#include "engine/draw/camera.h"
#include "engine/motion/animator.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "field/battle/roster/spawn_point.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/combat/units/confusion.h"
#include "field/combat/units/unit_animation_manager.h"
#include "field/combat/units/unit_arm_ik.h"
#include "tests/scenes/castle/castle_yard.h"
#include "tests/scenes/player.h"
#include "tests/scenes/units/unit_yard.h"

namespace {

class UnitPictures : public PlayerTest {
protected:
    explicit UnitPictures(Vec2 size = {1600, 800}) : PlayerTest(size) {
        camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0xA9D8F2);
        camera->size = size.y / 200;  // 100 pixels a unit
    }
    Ref<Camera> camera;
};

class UnitSheet : public UnitPictures {
protected:
    UnitSheet() : UnitPictures({2760, 1360}) {}
};

TEST_F(UnitSheet, ShowsAllSideBySide) {
    UnitYard yard;
    int i = 0;
    for (auto& data : yard.holder->units) {
        const Vec2 place(-12.4f + 2.65f * float(i % 10), 3.6f - 3.1f * float(i / 10));
        yard.Add(data->cardID, place)->Place().SetLocalScale(Vec3::One() * 0.95f);
        // As small as they are in a battle.
        yard.Add(data->cardID, place + Vec2(1.25f, 0))->Place().SetLocalScale(Vec3::One() * 0.24f);
        ++i;
    }
    EXPECT_EQ(i, 32);
    Play(1);
    KeepShot("units");
}

TEST_F(UnitPictures, AimUpwardsAheadAndDown) {
    UnitYard yard;
    std::vector<Ref<Agent>> units;
    for (const char* id : {"Bomber", "Sniper", "Scout", "Breacher", "Confuser", "Saxton"})
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
            int i = int(units.size());
            auto unit = yard.Add(id, {-6.6f + 2.65f * float(i / 2), side == PlayingSide::Player ? 0.6f : -3.3f}, side);
            unit->Place().SetLocalScale(unit->Place().LocalScale() * 3.f);
            units.push_back(unit);
        }
    for (int frame = 0; frame < 60; ++frame) {
        for (size_t i = 0; i < units.size(); ++i) {
            const Vec2 directions[] = {{1, 1.2f}, {1, 0}, {1, -0.8f}};
            Vec2 aim = directions[i / 2 % 3];
            units[i]->SetShootingDirection(i % 2 ? Vec2{-aim.x, aim.y} : aim);
        }
        Frames(1, 1 / 60.);
    }
    // The enemy's weapon points where it is told to, though he is a mirror image.
    EXPECT_NEAR(units[0]->gunParent->transform.Right().y, units[1]->gunParent->transform.Right().y, 0.05f);
    EXPECT_LT(units[1]->gunParent->transform.DirectionToWorld({1, 0, 0}).x, 0);
    KeepShot("units_aiming");
}

TEST_F(UnitPictures, BurstAndLeaveATombstone) {
    UnitYard yard;
    auto ground = SceneObject::Create("Ground");
    ground->layer = Layers::Ground;
    ground->Add<BoxCollider>()->SetBox({0, -2.5f}, {40, 1});
    camera->size = 3;
    auto keeper = SceneObject::Create("Place");
    keeper->transform.SetPosition({0, -2});
    auto unit = yard.Add("Bomber", {0, -2});
    unit->Object()->SetParent(keeper);
    unit->Place().SetLocalScale(Vec3::One() * 0.5f);
    Play(0.3);
    unit->agentHealth->TakeDamage(1000, true);
    EXPECT_TRUE(yard.rosters->playerUnits.empty());
    Play(0.25);
    KeepShot("unit_bursting");
    Play(1.2);
    KeepShot("unit_tombstone");
    EXPECT_TRUE(keeper->Child("Tombstone"));
    Play(5);
    EXPECT_FALSE(unit);
    EXPECT_EQ(keeper->ChildCount(), 1);
}

TEST_F(UnitPictures, ShowHowTheyFeel) {
    UnitYard yard;
    auto add = [&](const char* id, int column, int row) {
        auto unit = yard.Add(id, {-6.9f + 2.3f * float(column), row ? -3.6f : 0.5f});
        unit->Place().SetLocalScale(Vec3::One());
        return unit;
    };
    std::vector<Ref<Agent>> units;
    for (const char* id : {"Wrecker", "Crow", "Bomber", "Scout", "Saxton", "Burrower", "Confuser"})
        units.push_back(add(id, int(units.size()), 0));
    auto dancer = add("Barrager", 0, 1), buffed = add("Vulcany", 1, 1), dizzy = add("Sniper", 2, 1),
         happy = add("Poisoneer", 3, 1), proud = add("Breacher", 4, 1), shaken = add("Wrecker", 5, 1);
    Play(0.7);
    for (int cheer = 0; cheer < 4; ++cheer) {
        auto& animator = *units[size_t(cheer)]->unitAnimationManager->animator;
        animator.Set("StateIndex", float(cheer));
        animator.Trigger("ChangeState");
    }
    units[1]->unitAnimationManager->unitArmIK->DisableIK();
    units[4]->unitAnimationManager->StartMVPCheer();
    units[5]->unitAnimationManager->StartTraining();
    units[6]->unitAnimationManager->StartInAirAnimation();
    auto limit = SceneObject::Create("Limit")->Add<RoundsAndShotsLimit>();
    limit->Init();
    limit->abActive = true;
    buffed->InitUnitOnMatchBegin();
    buffed->UpdateShotsLeft(-1);
    buffed->ShowGainShot(2);
    dancer->SetUnitStatus(UnitStatus::DANCING);
    buffed->ApplyAdrenalinBuff(0);
    dizzy->Object()->Add<Confusion>();
    Play(0.85);
    happy->JumpWithExcitement();
    shaken->TakePoisonDamage(10);
    Play(0.18);
    proud->ShowShotRecoil(0);
    Play(0.07);
    KeepShot("units_feeling");
}

TEST_F(UnitPictures, StandInTheirCastle) {
    UnitYard yard;
    CastleYard castles;
    for (const char* id : {"Wrecker", "Saxton", "Confuser", "Sniper", "Crow", "Burrower"}) {
        yard.rosters->enemyUnitsToSpawn.push_back(yard.holder->GetUnitDataById(id));
        yard.rosters->determinedOpponentUnits.push_back(std::make_shared<CardData>(id, 3));
    }
    auto castle = castles.Build({0, -2}, CastleYard::Grown(9, 2), PlayingSide::Enemy);
    auto maker = castle->castleMaker;
    for (auto& place : maker->spawnPoints)
        if (!place->Get<SpawnPoint>()->occupied)
            yard.rosters->SpawnUnit(place, PlayingSide::Enemy, -1, maker->Object());
    // Those who come too late stay at home.
    ASSERT_EQ(yard.rosters->enemyUnits.size(), 6u);
    EXPECT_EQ(yard.rosters->enemyUnits[1]->level, 3);
    camera->size = 3;
    maker->holder->SetActive(false);
    Play(0.1);
    KeepShot("units_in_castle");
}

}  // namespace
