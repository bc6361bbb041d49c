// What the player sees of a battle, on wide and on narrow screens.
#include "scenes/battlefield/camera_rig.h"

#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/combat/projectile_controller.h"
#include "scenes/kit/ui.h"
#include "tests/field/castle/driving.h"
#include "tests/scenes/player.h"
#include "ui/panel_controller.h"

namespace {

class CameraRig : public PlayerTest {
protected:
    explicit CameraRig(Vec2 size = {1600, 800}) : PlayerTest(size) {
        auto view = SceneObject::Create("Camera")->Add<Camera>();
        view->Object()->tag = "MainCamera";
        view->background = Color::Hex(0x9ADCFF);
        auto land = AddLand([](float x) { return 1.9f + 0.4f * std::sin(x * 0.35f); });
        land->profile = {{{-0.09f, 0.05f, Color::Hex(0x2B2140)}, {0.05f, 0.45f, Color::Hex(0x8BDB5A)}},
                         Color::Hex(0x9A6236)};
        land->Refresh();

        auto controllers = SceneObject::Create("Controllers");
        controllers->Add<PanelController>()->canvas = Ui::Screen("Screen").Object();
        battle = controllers->Add<BattleController>();
        battle->Init();
        battle->SetEnabled(false);
        aim = controllers->Add<ProjectileController>();
        aim->Init();
        aim->SetEnabled(false);
        camera = controllers->Add<CameraController>();
        AddCamera(controllers);
        camera->Init();
        for (auto* castle : {&player, &enemy}) {
            int side = castle == &enemy;
            battle->castles[size_t(side)] = castle->castle;
            for (int i = 0; i < 9; ++i) {
                auto block = DrivingCastle::Point(castle->castle->Object(), {float(i % 3) - 1, float(i / 3)});
                std::string part = i > 5 ? "topper" : i % 2 ? "window" : "wall";
                block->Add<SpriteRenderer>()->SetSprite(Sprite::Find((side ? "blocks/cold_" : "blocks/warm_") + part));
            }
        }
    }

    void ShowFrames(const std::string& screen) {
        camera->CastlePosition(player.castle, 0, 3);
        Play(0.1);
        KeepShot("camera_castle_" + screen);
        camera->ShowBothCastles();
        Play(0.1);
        KeepShot("camera_both_" + screen);
        camera->CastlePositionScreenX(player.castle, 0, 0.25f, 1);
        Play(0.1);
        KeepShot("camera_quarter_" + screen);
        Rect seen = Camera::Main()->View();
        EXPECT_NEAR((player.X() - seen.x) / seen.width, 0.25f, 0.01);

        // Half drawn, with the finger on the left: the glass is on the right.
        aim->firingPosition = player.castle->Place().Position() + Vec3{0, 2};
        aim->shootFactor = 0.6f;
        aim->isTouching = aim->enoughForceToFire = true;
        camera->SetCustomCameraData(aim->firingPosition + Vec3{1.5f, 0.5f}, 6, 0.1f, true);
        camera->SetMagnifyGlassSide(true, {});
        Play(1);
        KeepShot("camera_aiming_" + screen);
        auto glass = camera->magnifyingGlass->Get<UiRect>();
        EXPECT_GT(glass->WorldCorners()[0].x, Canvas::ScreenSize().x / 2);
        camera->SetMagnifyGlassSide(false, {});
        EXPECT_LT(glass->WorldCorners()[2].x, Canvas::ScreenSize().x / 2);
    }

    DrivingCastle player{PlayingSide::Player, {-12, 0}}, enemy{PlayingSide::Enemy, {12, 0}};
    Ref<BattleController> battle;
    Ref<ProjectileController> aim;
    Ref<CameraController> camera;
};

TEST_F(CameraRig, FramesCastlesOnAWideScreen) { ShowFrames("wide"); }

class CameraRigOnATablet : public CameraRig {
protected:
    CameraRigOnATablet() : CameraRig({1200, 900}) {}
};

TEST_F(CameraRigOnATablet, FramesCastlesToo) { ShowFrames("tablet"); }

}  // namespace
