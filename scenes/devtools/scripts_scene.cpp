#include "scenes/devtools/scripts_scene.h"

#include "devtools/scripts/font_metrics_visualizer.h"
#include "devtools/scripts/projectile_debuging.h"
#include "devtools/scripts/sin_test.h"
#include "devtools/scripts/test_destruction_pa.h"
#include "devtools/scripts/testing_tweening.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/draw/camera.h"
#include "engine/physics/rigid_body.h"
#include "field/battlefield/make_ground_destructible.h"
#include "field/combat/fill_2d_polygon.h"
#include "player/catalogue/projectile_data.h"
#include "scenes/kit/stage.h"
#include "scenes/kit/ui.h"
#include "ui/motion/ping_pong_movement.h"

namespace {

Ref<SceneObject> AddPoint(const char* name, Vec2 at) {
    auto point = SceneObject::Create(name);
    point->transform.SetPosition(at);
    return point;
}

void AddMovers() {
    auto bobbing = AddPoint("Sine", {-8, 1})->Add<SinTest>();
    bobbing->mover = AddSprite("icons/star", bobbing->Object(), {}, 1, 1);
    bobbing->speed = 2;
    bobbing->amplitude = 1.5f;

    auto gem = AddSprite("icons/gem", nullptr, {2, 1}, 1, 1)->Add<PingPongMovement>();
    gem->distance = 1;

    auto waves = AddPoint("Waves", {})->Add<TestingTweening>();
    waves->obj = AddSprite("icons/coin", nullptr, {}, 1, 1);
    waves->target1 = AddPoint("From", {-6, 3});
    waves->target2 = AddPoint("To", {6, 3});
}

// A kite whose outline a developer may bend as he likes.
void AddFilledLine() {
    auto kite = AddPoint("Filled line", {});
    auto line = kite->Add<LineRenderer>();
    line->points = {{-3, 0.5f}, {-2, 2}, {-1, 0.5f}, {-2, -0.5f}};
    line->isClosed = true;
    line->order = 2;
    kite->SetActive(false);
    auto fill = kite->Add<Fill2DPolygon>();
    fill->lineRenderer = line;
    fill->color = Color::Hex(0xF2C14E);
    kite->SetActive(true);
}

void AddWall() {
    auto wall = AddPoint("Wall", {5, -1});
    wall->Add<RigidBody>()->SetType(RigidBody::Type::Kinematic);
    wall->Add<DestructibleRenderer>();
    auto pixels = wall->Add<DestructibleSprite>();
    pixels->SetPicture(std::make_shared<Image>(512, 512, Color32{178, 112, 74, 255}), {-2.5f, -2, 5, 4}, 1);
    auto destruction = AddPoint("Destruction", {})->Add<TestDestructionPA>();
    destruction->distance = 1;
    destruction->projectileData = ProjectileData::Find("Cannonball");
}

// It turns into pixels after a moment, and can be broken from then on.
void AddGround() {
    auto land = AddPoint("Ground", {})->Add<SplineShape>();
    land->profile.earth = Color::Hex(0x8A5A3C);
    land->floor = -5;
    for (const Vec2 point : {Vec2{-9, -3.6f}, {-3, -3.2f}, {3, -3.7f}, {9, -3.3f}}) land->line.Add({point});
    land->Refresh();
    land->Object()->Add<MakeGroundDestructible>()->ppu = 80;
}

Ref<ProjectileDebuging> AddLauncher() {
    auto launcher = AddPoint("Launcher", {-6, -2})->Add<ProjectileDebuging>();
    AddSprite("icons/castle", launcher->Object(), {}, 1, 1);
    launcher->target = AddPoint("Target", {0, -2});
    AddSprite("icons/flag", launcher->target, {}, 1, 1);
    launcher->muzzleSpeed = 9;
    launcher->projectilePrefab = SceneObject::CreateTemplate("Ball");
    launcher->projectilePrefab->Add<RigidBody>();
    AddSprite("icons/bomb", launcher->projectilePrefab, {}, 0.6f, 2);
    return launcher;
}

}  // namespace

void BuildScriptsScene() {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->Place().SetPosition({0, 0, -10});
    camera->background = Color::Hex(0x9BD3F0);
    AddMovers();
    AddFilledLine();
    AddWall();
    AddGround();
    auto launcher = AddLauncher();

    Ui screen = Ui::Screen("Scripts", Sheet::Tools);
    screen.Text("Tap the wall or the ground to break it.\nEach text stands on its lines, fighting gravity", 56)
        .Hang(0.5f, 1)
        .At(0, -40)
        .Size(1400, 180)
        .Add<FontMetricsVisualizer>();
    screen.Button("Throw", Look::Primary)
        .Hang(0, 0)
        .At(60, 24)
        .Size(360, 116)
        .OnClick(launcher, &ProjectileDebuging::LaunchLow);
    screen.Button("Throw high", Look::Secondary)
        .Hang(0, 0)
        .At(440, 24)
        .Size(420, 116)
        .OnClick(launcher, &ProjectileDebuging::LaunchHigh);
}
