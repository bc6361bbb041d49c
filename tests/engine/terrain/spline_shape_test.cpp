#include "engine/terrain/spline_shape.h"

#include "engine/physics/physics.h"
#include "tests/engine/object/world.h"

namespace {

class Ground : public WorldTest {
protected:
    Ground() {
        hill->Object()->Add<SplineCollider>();
        for (int x = -20; x <= 20; x += 2) hill->line.Add({Vec2{float(x), std::sin(float(x) * 0.4f) * 2}});
        for (int i = 0; i < hill->line.Count(); ++i) hill->line.Smooth(i);
        hill->Refresh();
    }
    Ref<SplineShape> hill = SceneObject::Create("hill")->Add<SplineShape>();
};

TEST_F(Ground, RaysMeetTheCurveWithItsSmoothNormal) {
    Vec2 last;
    for (float x = -18; x < 18; x += 0.1f) {
        auto hit = Physics::Ray({x, 50}, {0, -1});
        ASSERT_TRUE(hit);
        EXPECT_NEAR(hit->point.y, std::sin(x * 0.4f) * 2, 0.15f);
        if (last != Vec2{}) {
            EXPECT_GT(Dot(hit->normal, last), 0.998f) << x;
        }
        last = hit->normal;
    }
}

TEST_F(Ground, ACraterChangesWhatStandsThere) {
    float before = Physics::Ray({4, 50}, {0, -1})->point.y;
    int middle = hill->line.Count() / 2 + 2;
    SplinePoint point = hill->line.Point(middle);
    point.position.y -= 3;
    hill->line.Set(middle, point);
    hill->Refresh();
    EXPECT_NEAR(Physics::Ray({4, 50}, {0, -1})->point.y, before - 3, 0.1f);
    hill->Place().SetPosition({0, 10});
    EXPECT_NEAR(Physics::Ray({4, 50}, {0, -1})->point.y, before + 7, 0.1f);
}

TEST_F(Ground, IslandsAreSolidAllAround) {
    Destroy(Ref<SceneObject>(hill->Object()));
    auto island = SceneObject::Create("island")->Add<SplineShape>();
    island->Object()->Add<SplineCollider>();
    island->line.isClosed = true;
    for (Vec2 corner : {Vec2{-5, 0}, Vec2{0, -2}, Vec2{5, 0}, Vec2{0, 2}}) island->line.Add({corner});
    for (int i = 0; i < 4; ++i) island->line.Smooth(i);
    island->Refresh();
    EXPECT_GT(Physics::Ray({0, 9}, {0, -1})->normal.y, 0.99f);
    EXPECT_LT(Physics::Ray({0, -9}, {0, 1})->normal.y, -0.99f);
    EXPECT_TRUE(Physics::At({0, 0}));
    EXPECT_FALSE(Physics::At({-5, 2}));
}

}  // namespace
