// How units hold themselves: aiming, cheering, standing on a castle that leans.
#include <gtest/gtest.h>

#include "engine/motion/animator.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/units/agent_body_parts_ref_holder.h"
#include "field/combat/units/face_velocity.h"
#include "field/combat/units/sprite_animation.h"
#include "field/combat/units/unit_angler.h"
#include "field/combat/units/unit_animation_manager.h"
#include "field/combat/units/unit_arm_ik.h"
#include "field/combat/units/unit_cheer_juice.h"
#include "field/combat/units/unit_platform.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/units/unit_yard.h"

namespace {

class UnitPoses : public WorldTest {
protected:
    UnitYard yard;
};

TEST_F(UnitPoses, ADragBecomesAnAngle) {
    auto player = yard.Add("Wrecker", {}), enemy = yard.Add("Wrecker", {}, PlayingSide::Enemy);
    Frames(2);
    struct Case {
        Ref<Agent> unit;
        float drag, angle, share;
    };
    for (auto [unit, drag, angle, share] : {Case{player, -45, 45, 0.25f},
                                            {player, -90, 0, 0.5f},
                                            {player, 30, 90, 0},
                                            {enemy, 45, 45, 0.25f},
                                            {enemy, 90, 0, 0.5f}}) {
        unit->SetShootingAngle(drag);
        EXPECT_FLOAT_EQ(unit->unitAngler->aimingAngle, angle) << drag;
        EXPECT_FLOAT_EQ(unit->unitAngler->aimingAngle01, share) << drag;
    }
    enemy->unitAngler->clampMinMaxAimingAngle = {-30, 60};
    enemy->SetShootingAngle(0);
    EXPECT_EQ(enemy->unitAngler->aimingAngle, 60);

    player->SetShootingDirection({1, 1});
    EXPECT_NEAR(player->unitAngler->aimingAngle, 45, 1e-4f);
    EXPECT_NEAR(player->unitAngler->aimingAngle01, 0.75f, 1e-5f);
    enemy->SetShootingDirection({1, 1});  // behind it
    EXPECT_EQ(enemy->unitAngler->aimingAngle, 90);
    EXPECT_EQ(enemy->unitAngler->aimingAngle01, 1);
}

TEST_F(UnitPoses, OneWordIsEnoughToSwingTheWeapon) {
    auto unit = yard.Add("Sniper", {});
    Frames(64);
    unit->SetShootingDirection({1, 1});
    float highest = 0;
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        highest = std::max(highest, unit->gunParent->transform.Angle());
    }
    EXPECT_GT(highest, 10);
    EXPECT_EQ(unit->unitAngler->aimingAngle, 0);
    EXPECT_EQ(unit->unitAngler->aimingAngle01, 0.5f);
    Frames(64);
    EXPECT_NEAR(unit->gunParent->transform.Angle(), 0, 0.5f);
}

TEST_F(UnitPoses, HandsHoldTheWeaponUntilTheyAreFree) {
    auto unit = yard.Add("Bomber", {4, 2});
    auto hands = unit->Object()->GetInChildren<UnitArmIK>();
    auto gap = [&] {
        return Distance(hands->rightHand->transform.Position(), hands->rightHandTarget->transform.Position());
    };
    unit->SetShootingDirection({1, -1});
    Frames(5);
    EXPECT_NEAR(gap(), 0, 1e-4f);

    auto moves = unit->unitAnimationManager;
    moves->StartMVPCheer();
    Frames(64);
    EXPECT_GT(gap(), 0.2f);
    moves->StartIdle();
    Frames(64);
    EXPECT_NEAR(gap(), 0, 1e-3f);

    moves->StartTraining();
    EXPECT_FALSE(moves->gun->IsActive());
    Frames(30);
    moves->StopTraining();
    EXPECT_TRUE(moves->gun->IsActive());
    EXPECT_FALSE(moves->jumpRope->IsActive());
    EXPECT_EQ(moves->animator->Get("StateIndex"), 20);
}

TEST_F(UnitPoses, CheeringThrowsTheWeaponAndCatchesIt) {
    auto unit = yard.Add("Scout", {});
    auto joy = unit->Object()->GetInChildren<UnitCheerJuice>();
    Ref<SceneObject> weapon = unit->Object()->GetInChildren<AgentBodyPartsRefHolder>()->weapon;
    joy->SetEnabled(true);
    joy->PlayerCheerOneShoot();
    EXPECT_TRUE(unit->unitAngler->stopAngling);
    float highest = 0, hop = 0;
    float seconds = 0;
    while (joy->IsPlaying() && seconds < 3) {
        Frames(1, 0.01);
        seconds += 0.01f;
        highest = std::max(highest, weapon->transform.LocalPosition().y);
        hop = std::max(hop, joy->bodyParts->unitRoot->transform.LocalPosition().y);
    }
    EXPECT_NEAR(highest, joy->weaponThrowApexHeight, 0.15f);
    EXPECT_GT(hop, joy->jumpHeight / 2);
    EXPECT_NEAR(seconds, 0.73f, 0.03f);
    EXPECT_FALSE(unit->unitAngler->stopAngling);
    Frames(64);
    EXPECT_NEAR(weapon->transform.LocalPosition().Length(), 0, 1e-3f);
}

TEST_F(UnitPoses, APlatformStaysLevel) {
    auto castle = SceneObject::Create("Castle");
    auto platform = SceneObject::Create("Platform", castle)->Add<UnitPlatform>();
    platform->gear = SceneObject::Create("Gear", platform->Object());
    castle->transform.SetLocalAngle(-10);
    Frames(100);
    EXPECT_NEAR(platform->Place().Angle(), 0, 0.1f);
}

TEST_F(UnitPoses, FramesFollowEachOther) {
    auto film = SceneObject::Create("Film");
    for (int i = 0; i < 5; ++i) SceneObject::Create("Frame", film);
    film->SetActive(false);
    film->Add<SpriteAnimation>()->startFrame = -1;
    film->SetActive(true);
    auto shown = [&] {
        for (int i = 0; i < 5; ++i)
            if (film->Child(i)->IsActive()) return i;
        return -1;
    };
    EXPECT_EQ(shown(), 4);
    Frames(1, 0.05);
    EXPECT_EQ(shown(), 4);
    Frames(2, 0.05);
    EXPECT_EQ(shown(), 0);
}

TEST_F(UnitPoses, APictureFacesItsFlight) {
    auto bomb = SceneObject::Create("Bomb");
    auto body = bomb->Add<RigidBody>();
    body->SetGravityScale(0);
    auto facing = bomb->Add<FaceVelocity>();
    facing->rotateTarget = SceneObject::Create("Picture", bomb);
    auto angle = [&] {
        Frames(1);
        return facing->rotateTarget->transform.Angle();
    };
    body->SetVelocity({0, 3});
    EXPECT_NEAR(angle(), 90, 0.01f);
    body->SetVelocity({});
    EXPECT_NEAR(angle(), 90, 0.01f);  // at rest it keeps its last direction
    facing->CustomFaceRotation({0, -1});
    body->SetVelocity({5, 0});
    EXPECT_NEAR(angle(), -90, 0.01f);
}

}  // namespace
