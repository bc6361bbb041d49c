#include "devtools/terrain_deformer.h"

#include "devtools/spline_repair.h"
#include "engine/draw/camera.h"
#include "engine/physics/physics.h"
#include "field/battlefield/curve_tweaker.h"
#include "field/battlefield/map_controller.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/devtools/developer_game.h"

namespace {

class Deformer : public WorldTest {
protected:
    // Flat land from -10 to 10.
    Deformer() {
        auto line = SceneObject::Create("Line");
        line->layer = Layers::Ground;
        shape = line->Add<SplineShape>();
        line->Add<SplineCollider>();
        for (int x = -10; x <= 10; ++x) shape->line.Add({Vec2{float(x), 0}});
        shape->Refresh();
        deformer = line->Add<TerrainDeformer>();
    }
    static float Ground(float x) { return Physics::Ray({x, 20}, {0, -1})->point.y; }

    Ref<SplineShape> shape;
    Ref<TerrainDeformer> deformer;
};

TEST_F(Deformer, CarvesARoundValley) {
    deformer->Blast({0.2f, 0.5f});
    EXPECT_NEAR(Ground(0), -0.65f * 1.5f, 0.3f);
    EXPECT_NEAR(Ground(5), 0, 1e-3);
    EXPECT_EQ(shape->line.Count(), 21);  // three points went, and three came
    for (int i = 1; i < shape->line.Count(); ++i)
        EXPECT_GT(shape->line.Point(i).position.x, shape->line.Point(i - 1).position.x);
    const float first = Ground(0);
    deformer->Blast({0, 0});
    EXPECT_LT(Ground(0), first - 0.5f);
}

TEST_F(Deformer, OnlyRemovesPointsAtTheEnds) {
    for (float end : {-10.f, 10.f}) deformer->Blast({end, 0});
    EXPECT_EQ(shape->line.Count(), 17);
}

TEST(SplineRepairs, PruneWhatLiesInATightFold) {
    Spline line;
    for (Vec2 point : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0.9f, 0.1f}, Vec2{5, 0}, Vec2{6, 0}}) line.Add({point});
    SplineRepair::PruneRedundantPoints(line, 60, 1.5f);
    ASSERT_EQ(line.Count(), 4);
    EXPECT_EQ(line.Point(1).position, Vec3(0.9f, 0.1f));
}

class DeformedBattlefield : public DeveloperGame {};

TEST_F(DeformedBattlefield, GetsAValleyUnderThePointer) {
    auto maps = MapController::Instance();
    maps->mapIndex = MapController::Curves;
    game->menu->PlayGame();
    ASSERT_TRUE(game->PlayUntil(60, [&] { return game->battle->matchStarted && game->IsPlayersTurn(); }));
    const float x = Camera::Main()->Place().Position().x;
    float before = 0, after = 0;
    ASSERT_TRUE(maps->TryGetTerrainYAtX(x, before));
    Input::TellPointer(Camera::Main()->WorldToScreen({x, before}));
    Press('E');
    maps->TryGetTerrainYAtX(x, after);
    EXPECT_LT(after, before - 0.5f);
    KeepShot("carved_valley");
}

}  // namespace
