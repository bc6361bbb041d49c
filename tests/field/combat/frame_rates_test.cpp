// A shot does as much on a fast screen as on a slow one.
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"
#include "field/combat/shots/direct_laser_shot_projectile.h"
#include "field/combat/shots/flame_projectile.h"
#include "tests/engine/object/world.h"

namespace {

constexpr int frameRates[] = {30, 60, 75, 144, 240};

class OnAnyScreen : public WorldTest {};

TEST_F(OnAnyScreen, FlamesBurnAsDeep) {
    auto wall = SceneObject::Create("Wall");
    wall->layer = Layers::EnemyCastle;
    wall->Add<BoxCollider>()->SetBox({5, 0}, {4, 4});
    for (const int rate : frameRates) {
        auto flame = SceneObject::Create("Flame")->Add<FlameProjectile>();
        flame->Place().SetUp(Vec2::Right());
        flame->Init(1, 99, PlayingSide::Player, 1, nullptr, 0, 1);
        for (int i = 0; i < rate && flame->initialized; ++i) Frames(1, 1. / rate);
        EXPECT_NEAR(flame->Place().Position().x, 2.93f, 0.01f) << rate << " frames a second";
        EXPECT_EQ(flame->explosionDistance, 1) << "only a castle's blocks are hard or soft";
    }
}

class Beam : public DirectLaserShotProjectile {
public:
    int strikes = 0;

protected:
    Vec2 Target() const override { return {}; }
    void Strike(Vec2) override { ++strikes; }
    bool MeetsThings() override { return false; }
    void EndShot() override { inited = false; }
};

TEST_F(OnAnyScreen, LasersStrikeAsOften) {
    for (const int rate : frameRates) {
        auto beam = SceneObject::Create("Beam")->Add<Beam>();
        beam->inited = true;
        Frames(4 * rate, 1. / rate);
        EXPECT_FALSE(beam->inited);
        EXPECT_EQ(beam->strikes, 10) << rate << " frames a second";
    }
}

}  // namespace
