#include "field/battlefield/camera_controller.h"

#include "engine/physics/box_collider.h"
#include "engine/ui/canvas.h"
#include "field/battle/battle_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots_in_air.h"
#include "tests/engine/object/world.h"
#include "tests/field/castle/driving.h"
#include "ui/panel_controller.h"

namespace {

class Cameras : public WorldTest {
protected:
    Cameras() {
        Canvas::SetScreenSize({1600, 900});
        battle = SceneObject::Create("Battle")->Add<BattleController>();
        battle->Init();
        battle->SetEnabled(false);  // only its castles are wanted
        camera = SceneObject::Create("CameraController")->Add<CameraController>();
        camera->targetCamera = SceneObject::Create("Gameplay")->Add<VirtualCamera>();
        camera->targetCamera->Place().SetPosition({0, 0, -10});
        camera->fullScreenCamera = SceneObject::Create("Full")->Add<VirtualCamera>();
        camera->padding = camera->yOffset = 0;
        camera->Init();
        for (auto side : {PlayingSide::Player, PlayingSide::Enemy}) AddCastle(side);
    }

    // As large as a new game's: from -1.1 to 1.1, from -0.5 to 3.
    void AddCastle(PlayingSide side) {
        auto castle = SceneObject::Create("Castle")->Add<CastleManager>();
        castle->playingSide = side;
        castle->castleMaker = castle->Object()->Add<CastleMaker>();
        castle->Place().SetPosition({side == PlayingSide::Player ? -20.f : 20.f, 0});
        for (Vec2 corner : {Vec2{-1.1f, -0.5f}, Vec2{1.1f, 3}})
            castle->castleMaker->bounds.push_back(DrivingCastle::Point(castle->Object(), corner));
        battle->castles[size_t(side)] = castle;
    }

    Ref<SceneObject> Shot(float x) {
        auto shot = SceneObject::Create("Shot");
        shot->transform.SetPosition({x, 0});
        battle->shots->projectiles.push_back(shot);
        return shot;
    }

    Vec3 Place() const { return camera->targetCamera->Place().Position(); }
    float Size() const { return camera->targetCamera->size; }

    Ref<BattleController> battle;
    Ref<CameraController> camera;
};

TEST_F(Cameras, FrameACastle) {
    camera->CastlePosition(battle->castles[0], 0, 3);
    EXPECT_NEAR(Place().x, -20, 1e-4);
    EXPECT_NEAR(Place().y, 1.25f, 1e-4);
    EXPECT_FLOAT_EQ(Place().z, -10);
    EXPECT_NEAR(Size(), 4.75f, 1e-4);

    // Slowly to the other one, but in no more than a second.
    camera->CastlePosition(battle->castles[1], 0.1f, 3);
    Frames(1);
    EXPECT_LT(Place().x, -10);
    Frames(64);
    EXPECT_NEAR(Place().x, 20, 0.05);
}

TEST_F(Cameras, HoldBothCastles) {
    camera->ShowBothCastles();
    EXPECT_NEAR(Place().x, 0, 1e-4);
    EXPECT_NEAR(Size() * 16 / 9, 21.1f, 1e-3);
    Frames(1);
    EXPECT_NEAR(camera->fullScreenCamera->size * 16 / 9, 21.1f + 2 * 16 / 9.f, 1e-3);
}

TEST_F(Cameras, StayWhereACastleHasNoExtentYet) {
    camera->CastlePosition(battle->castles[0], 0);
    battle->castles[1]->castleMaker->bounds.clear();
    camera->CastlePosition(battle->castles[1], 0.1f);
    camera->ShowBothCastles();
    Frames(10);
    EXPECT_NEAR(Place().x, -20, 1e-4);
    EXPECT_NEAR(Size(), 1.75f, 1e-4);
}

TEST_F(Cameras, PutACastleAtAShareOfTheScreen) {
    camera->CastlePositionScreenX(battle->castles[0], 0, 0.25f);
    float left = Place().x - Size() * 16 / 9, width = 2 * Size() * 16 / 9;
    EXPECT_NEAR((-20 - left) / width, 0.25f, 1e-4);
    EXPECT_LE(left, -21.1f + 1e-4);
}

// As if it had been framed there.
TEST_F(Cameras, ShowTheSameInAWindowOfAnotherShape) {
    const auto& [castle, enemy] = battle->castles;
    const std::vector<std::function<void()>> frames{[&] { camera->CastlePosition(castle, 0.1f, 1, 0.5f, 2); },
                                                    [&] { camera->CastlePositionScreenX(castle, 0.1f, 0.25f); },
                                                    [&] { camera->ShowBothCastles(); }};
    for (const auto& frame : frames) {
        Canvas::SetScreenSize({1600, 900});
        frame();
        Frames(200);
        const float before = Size();
        Canvas::SetScreenSize({450, 900});
        Frames(200);
        const Vec3 place = Place();
        const float size = Size();
        EXPECT_GT(size, before + 0.1f);
        frame();
        Frames(200);
        EXPECT_NEAR(size, Size(), 0.01);
        EXPECT_LT(Distance(place.XY(), Place().XY()), 0.01);
    }
}

TEST_F(Cameras, FollowAShotInOneSwoop) {
    camera->CastlePosition(battle->castles[0], 0);
    camera->TriggerShoot(18.9f, battle->castles[1]);
    Frames(5);
    EXPECT_NEAR(Place().x, -20, 1e-3) << "nothing flies yet";

    auto shot = Shot(-1.05f);  // half way to the target
    Frames(1);
    EXPECT_NEAR(camera->projectileFollowPos.x, 0, 1e-3);
    EXPECT_NEAR(camera->tempOrtoSize, 3.0625f, 1e-3);

    shot->transform.SetPosition({-10, 0});
    Frames(1);
    EXPECT_NEAR(camera->projectileFollowPos.x, 0, 1e-3) << "it never goes back";

    Shot(17.9f);
    Frames(300);
    EXPECT_NEAR(Place().x, 20, 0.05);
    EXPECT_NEAR(Size(), 1.25f * 1.75f, 0.05);
}

TEST_F(Cameras, LeanTowardsTheEnemyWithTheDraw) {
    auto aim = SceneObject::Create("Aim")->Add<ProjectileController>();
    aim->Init();
    aim->SetEnabled(false);
    aim->firingPosition = {-20, 2.5f};
    aim->shootFactor = 0.15f;
    camera->SetCustomCameraData({-20, 2}, 6, 0.05f, true);
    Frames(200);
    EXPECT_NEAR(Place().x, -20 + camera->maxPlayerAimingOffset / 2, 0.01);
    EXPECT_NEAR(Size(), 6 + camera->maxPlayerAimingDistance / 2, 0.01);
    aim->shootFactor = 0.9f;
    Frames(200);
    EXPECT_NEAR(Size(), 6 + camera->maxPlayerAimingDistance, 0.01);
    EXPECT_GT(Place().y, 2.5f) << "a wider view of the soil";
}

class FreeAreas : public Cameras {
protected:
    FreeAreas() {
        auto sheet = SceneObject::Create("Screen");
        sheet->Add<UiRect>();
        camera->m_canvas = sheet->Add<Canvas>();
        area = SceneObject::Create("Area", sheet)->Add<UiRect>();
        area->SetAnchors({0, 0.2f}, {0.5f, 0.8f});
        area->SetOffsets({}, {});
    }

    Vec2 OnScreen(Vec2 world) const {
        float height = 2 * Size();
        return Vec2{800, 450} + (world - Place().XY()) * (900 / height);
    }

    Ref<UiRect> area;
};

TEST_F(FreeAreas, AreFilledByABoxOfTheWorld) {
    struct Case {
        Vec2 x, y, padding, nudge;
        float percent;
    };
    for (const Case& c : {Case{{3, 5}, {0, 6}, {}, {}, 0}, Case{{-9, 9}, {1, 2}, {}, {0, 100}, 0},
                          Case{{0, 4}, {0, 4}, {50, 20}, {-30, 0}, 0.1f}}) {
        camera->FrameWorldBoundsInRect(area, c.x, c.y, c.padding, c.percent, c.nudge, true);
        Vec2 low = OnScreen({c.x.x, c.y.x}), high = OnScreen({c.x.y, c.y.y}), size = high - low;
        EXPECT_NEAR((low.x + high.x) / 2, 400 + c.nudge.x, 0.1);
        EXPECT_NEAR((low.y + high.y) / 2, 450 + c.nudge.y, 0.1);
        Vec2 room{800 - 2 * c.padding.x, 540 - 2 * c.padding.y};
        float used = std::max(size.x / room.x, size.y / room.y) * (1 + c.percent);
        EXPECT_NEAR(used, 1, 1e-3) << "one direction is filled";
    }
}

TEST_F(FreeAreas, KeepTheirFrameOnlyWhileAPanelIsOpen) {
    auto box = SceneObject::Create("Box")->Add<BoxCollider>();
    camera->CastlePosition(battle->castles[0], 0);
    camera->FrameColliderInRect(area, box);
    Frames(120);
    EXPECT_NEAR(Place().x, -20, 0.01);
}

struct PanelBesideTheCastle : UIPanel::Panel {
    bool ShowsCastle() const override { return true; }
};

TEST_F(FreeAreas, HoldTheCastleInAWindowOfAnotherShape) {
    auto panels = SceneObject::Create("Panels")->Add<PanelController>();
    panels->canvas = SceneObject::Create("Canvas");
    auto panel = SceneObject::Create("Panel", panels->canvas);
    panel->Add<CanvasGroup>();
    panels->firstPanel = panel->Add<PanelBesideTheCastle>();
    panels->Init();
    auto castle = SceneObject::Create("Castle")->Add<BoxCollider>();
    camera->FrameColliderInRect(area, castle);
    Frames(60);
    EXPECT_NEAR(OnScreen({}).x, 400, 1);
    Canvas::SetScreenSize({900, 900});
    Frames(2);
    EXPECT_NEAR(450 + (0 - Place().x) * 450 / Size(), 225, 1) << "in the middle of the left half";
    EXPECT_NEAR(castle->Bounds().width * 450 / Size(), 450, 1) << "which it fills";
}

}  // namespace
