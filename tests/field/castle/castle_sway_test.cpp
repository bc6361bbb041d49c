#include "field/castle/drive/castle_sway.h"

#include "engine/data/preferences.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/map_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "tests/field/castle/driving.h"

using FeelImpact = FeelController::FeelImpact;

namespace {

class Swaying : public WorldTest {
    PlayerFolder folder;

protected:
    ~Swaying() override { Preferences::CloseDevice(); }

    DrivingCastle player{PlayingSide::Player, {-10, 0}}, enemy{PlayingSide::Enemy, {10, 0}};
    CastleSway& sway = *player.sway;
};

TEST_F(Swaying, IsAsStrongAsTheBlow) {
    struct Case {
        std::function<void(CastleSway&)> blow;
        float turn;
    };
    Vec3 left = sway.Place().Position() - Vec3{5, 0};
    // What comes from the left turns the castle clockwise.
    const std::vector<Case> cases{
        {[&](CastleSway& s) { s.SimulateExplosionAt(left, 1); }, -25},
        {[&](CastleSway& s) { s.SimulateImpactAt(left, FeelImpact::Medium, CastleSway::OfImpact); }, -12.4f},
        {[&](CastleSway& s) { s.SimulateImpactAt(left, FeelImpact::Small, -0.05f); }, -2},
        {[&](CastleSway& s) {
             s.SimulateImpactAt(left, FeelImpact::Big, Vec2{-9, 1});
         },
         18},
        {[&](CastleSway& s) {
             s.SimulateImpactAt(left, FeelImpact::Small, Vec2{0, -10});
         },
         8.4f},
        {[&](CastleSway& s) {
             s.SimulateRecoil({1, 1});
         },
         6},
    };
    for (size_t i = 0; i < cases.size(); ++i) {
        Frames(12);
        sway.angularVelocity = 0;
        cases[i].blow(sway);
        EXPECT_NEAR(sway.angularVelocity, cases[i].turn, 0.01) << i;
    }
}

TEST_F(Swaying, StaysGentleAndDiesAway) {
    sway.TriggerSway({1, 0}, 25);
    sway.TriggerSway({1, 0}, 25);  // too soon after the other
    EXPECT_NEAR(sway.angularVelocity, -25, 0.01);
    float widest = 0;
    for (int i = 0; i < 200; ++i) {
        if (i % 8 == 0) sway.TestSwayMaxStrength();
        Frames(1);
        widest = std::max(widest, std::abs(sway.Place().LocalAngle()));
        EXPECT_LE(sway.positionOffset.Length(), 0.1201f);
        EXPECT_LE(std::abs(sway.angularVelocity), 60);
    }
    EXPECT_GT(widest, 1);
    EXPECT_LE(widest, 10);
    Frames(128);
    EXPECT_NEAR(sway.Place().LocalAngle(), 0, 0.05);
    EXPECT_LT(sway.Place().LocalPosition().Length(), 0.01f);
}

TEST_F(Swaying, ShovesTheCastleWhereItMayGo) {
    auto battle = SceneObject::Create("Battle")->Add<BattleController>();
    battle->Init();
    battle->SetEnabled(false);
    battle->castles = {player.castle, enemy.castle};
    auto map = SceneObject::Create("Map")->Add<MapController>();
    map->SetEnabled(false);
    map->Init();
    map->leftBound = SceneObject::Create("Left");
    map->leftBound->transform.SetPosition({-50, 0});
    CastleMovement& drive = *player.movement;
    drive.canMoveLeft = drive.canMoveRight = true;

    sway.SimulateRecoil({1, 0});
    EXPECT_NEAR(drive.moveDirection, -0.27f, 1e-4);
    Frames(10);
    EXPECT_EQ(drive.moveDirection, 0);

    map->leftBound->transform.SetPosition({-11, 0});
    sway.SimulateRecoil({1, 0});
    EXPECT_EQ(drive.moveDirection, 0) << "at the end of the map";

    Frames(10);
    drive.moveDirection = 1;
    sway.SimulateRecoil({-1, 0});
    Frames(10);
    EXPECT_EQ(drive.moveDirection, 1) << "the player drives";
}

}  // namespace
