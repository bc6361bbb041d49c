// The scenes in which developers try out one thing: every one is opened, used and looked at.
#include <algorithm>

#include "devtools/castle_block_painter.h"
#include "devtools/castle_building_test.h"
#include "devtools/curve_tweaker_don_use.h"
#include "devtools/debug_material_setter.h"
#include "devtools/scripts/font_metrics_visualizer.h"
#include "devtools/scripts/projectile_debuging.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/object/scene.h"
#include "engine/physics/rigid_body.h"
#include "engine/ui/label.h"
#include "field/battlefield/make_ground_destructible.h"
#include "home/start/loading_ui.h"
#include "scenes/devtools/test_scenes.h"
#include "tests/scenes/player.h"
#include "ui/motion/awkward_fill_handler.h"
#include "ui/motion/ping_pong_movement.h"
#include "ui/pointer_interface_event_notifier.h"

namespace {

class ToolsToTry : public PlayerTest {
protected:
    ~ToolsToTry() override {
        Frame::Reset();
        RestartProcess();
    }
    static void Open(const char* name) {
        TestScene::Find(name).Define();
        Scene::Load(name);
        Play(0.2);
    }
};

TEST_F(ToolsToTry, CastlesOfTappedBlocks) {
    Open("castle");
    KeepShot("try_castle");
    auto castle = SceneObject::Find<CastleBuildingTest>();
    auto painter = castle->Get<CastleBlockPainter>();
    EXPECT_EQ(castle->width, 5);
    painter->Raise(9);
    EXPECT_EQ(castle->grid[1][9], 1);
    painter->Toggle(9, 1);
    // With five blocks on the ground a tower stands at each end, and one in the middle.
    for (int x = 8; x <= 12; ++x) EXPECT_EQ(castle->GetWallType(x), x % 2 == 0 ? WallType::tower : WallType::wall) << x;
    for (int x : {11, 12}) painter->Toggle(x, 0);
    painter->Toggle(12, 1);
    painter->Toggle(13, 1);
    EXPECT_EQ(castle->width, 3);
    EXPECT_EQ(castle->GetWallType(9), WallType::wall);
    EXPECT_EQ(castle->GetWallType(10), WallType::tower);
    EXPECT_EQ(castle->grid[1][9], -1);
    painter->Toggle(8, 1);
    painter->Toggle(8, 0);
    EXPECT_EQ(castle->width, 2);
    EXPECT_EQ(castle->GetWallType(9), WallType::wall);
    // Four corners for each of the ground's blocks, and for the top of the tower.
    EXPECT_EQ(castle->bounds.size(), 4u * 3);
    painter->NextLevel();
    Play(0.1);
    KeepShot("try_castle_next_level");
    painter->BreakOrMend();
    auto wall = SceneObject::Find<DestructibleSprite>();
    const int whole = wall->SolidCount();
    Tap({0, -200});
    EXPECT_LT(wall->SolidCount(), whole);
    Play(3);
    KeepShot("try_castle_broken");
    EXPECT_TRUE(SceneObject::Find<DestructibleSprite>()) << "what stands doesn't fade";
    painter->BreakOrMend();
    Play(0.1);
    EXPECT_FALSE(SceneObject::Find<DestructibleSprite>());
    EXPECT_TRUE(castle->holder->IsActive());
}

TEST_F(ToolsToTry, GroundAfterACurve) {
    Open("curve");
    KeepShot("try_curve");
    auto panel = SceneObject::Find<CurvePanel>();
    const Spline& line = panel->curve->topController->line;
    EXPECT_EQ(line.Count(), 31);
    panel->fields[1]->SetText("0");  // no distance between points: the last one stays
    panel->fields[3]->SetText("20");
    panel->Stretch();
    EXPECT_EQ(line.Count(), 31);
    EXPECT_NEAR(line.Point(0).position.x, -10, 1e-4);
    EXPECT_NEAR(line.Point(30).position.x, 10, 1e-4);
    panel->fields[2]->SetText("8");
    panel->Build();
    EXPECT_EQ(line.Count(), 9);
    EXPECT_EQ(panel->distance->Text(), "No room for castles");
}

TEST_F(ToolsToTry, SmallMovements) {
    Open("motion");
    KeepShot("try_motion");
    const auto stage = [](const char* name) {
        for (const auto& object : SceneObject::FindAll<UiRect>())
            if (object->Object()->name == name) return object->Object()->Child("Stage");
        return Ref<SceneObject>();
    };
    const auto bar = stage("Round bar: tap it")->GetInChildren<AwkwardFillHandler>();
    const float empty = bar->fillRect->SizeDelta().x;
    bar->Get<PointerInterfaceEventNotifier>()->onPointerClick();
    Play(1);
    EXPECT_GT(bar->fillRect->SizeDelta().x, 2 * empty);
    KeepShot("try_motion_later");
}

TEST_F(ToolsToTry, WordsAndBarOfTheStart) {
    Open("start");
    auto ui = SceneObject::Find<LoadingUI>();
    ui->ShowLinkingEmail();
    ui->StartFakeFinish();
    Play(1);
    KeepShot("try_start");
    Tap({160, -290});
    Play(0.5);
    KeepShot("try_start_opens");
    EXPECT_EQ(Scene::Active().Name(), "start");
    Play(1.5);
    EXPECT_EQ(Scene::Active().Name(), "motion");
}

TEST_F(ToolsToTry, SmallScripts) {
    Open("scripts");
    const auto gem = SceneObject::Find<PingPongMovement>();
    EXPECT_NEAR(gem->Place().Position().x, 2, 1);
    auto launcher = SceneObject::Find<ProjectileDebuging>();
    const float x = launcher->target->transform.Position().x, y = launcher->target->transform.Position().y;
    launcher->LaunchHigh();
    const auto bodies = SceneObject::FindAll<RigidBody>();
    const auto ball = *std::ranges::find_if(bodies, [](const auto& body) { return !body->IsKinematic(); });
    float nearest = 100;
    for (int i = 0; i < 150; ++i) {
        Frames(1, 0.02);
        nearest = std::min(nearest, Distance(ball->Place().Position(), Vec3(x, y)));
    }
    EXPECT_LT(nearest, 0.3f);
    launcher->muzzleSpeed = 1;
    launcher->LaunchLow();  // out of reach: a warning, and the ball only falls

    auto wall = SceneObject::Find<DestructibleSprite>();
    const int whole = wall->SolidCount();
    Tap({600, -120});
    EXPECT_LT(wall->SolidCount(), whole);
    KeepShot("try_scripts");
    auto ground = SceneObject::Find<MakeGroundDestructible>()->GetInChildren<DestructibleSprite>();
    const int wholeGround = ground->SolidCount();
    Tap({300, -460});
    EXPECT_LT(ground->SolidCount(), wholeGround);

    auto lines = SceneObject::Find<FontMetricsVisualizer>();
    const auto shown = [&] {
        int count = 0;
        for (int i = 0; i < lines->linesRoot->ChildCount(); ++i) count += lines->linesRoot->Child(i)->IsActive();
        return count;
    };
    lines->Get<Label>()->SetText("one\ntwo\nthree");
    Play(0.1);
    EXPECT_EQ(shown(), 12);
    lines->Get<Label>()->SetText("one");
    Play(0.1);
    EXPECT_EQ(shown(), 4);
    EXPECT_EQ(lines->linesRoot->ChildCount(), 12);
}

// Nothing of a richer background stays behind in the material.
TEST_F(ToolsToTry, BackdropsWithAllTheirLayers) {
    auto object = SceneObject::Create("Sky");
    auto setter = object->Add<DebugMaterialSetter>();
    auto background = std::make_shared<ArenaBackgroundSO>();
    background->layers.resize(10);
    for (auto& layer : background->layers) layer.scale = 3;
    EXPECT_FALSE(setter->ApplyFromSO(background));  // nothing to write into
    setter->targetMaterialOverride = std::make_shared<Material>(nullptr);
    EXPECT_FALSE(setter->ApplyFromSO(nullptr));
    EXPECT_TRUE(setter->ApplyFromSO(background));
    const Material& values = *setter->targetMaterialOverride;
    EXPECT_EQ(values.GetFloat("_LayerCount"), 8);
    EXPECT_EQ(values.GetFloat("_LayerScale7"), 3);
    background->layers.resize(3);
    setter->ApplyFromSO(background);
    EXPECT_EQ(values.GetFloat("_LayerScale2"), 3);
    EXPECT_EQ(values.GetFloat("_LayerScale3"), 1);
}

}  // namespace
