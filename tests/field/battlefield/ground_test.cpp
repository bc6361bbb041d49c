#include <gmock/gmock.h>

#include "engine/math/random.h"
#include "engine/physics/circle_collider.h"
#include "engine/physics/rigid_body.h"
#include "field/battlefield/decal_spawner.h"
#include "field/battlefield/prop.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "field/battlefield/water_level_terrain_gen.h"
#include "tests/engine/object/world.h"

namespace {

class Grounds : public WorldTest {
protected:
    template <class Generator>
    static Ref<Generator> Make() {
        auto map = SceneObject::Create("Map");
        auto ground = map->Add<Generator>();
        ground->spriteShape = SceneObject::Create("Line", map)->Add<SplineShape>();
        ground->bottomSpriteShape = SceneObject::Create("Body", map)->Add<SplineShape>();
        ground->useRandomSeed = false;
        return ground;
    }
    static Ref<SceneObject> At(float x) {
        auto place = SceneObject::Create("Place");
        place->transform.SetPosition({x, 0});
        return place;
    }
    static float Height(const CrateredGround& ground, int x) {
        return ground.spriteShape->line.Point(x - ground.minX).position.y;
    }
};

// How deep a hit at this place digs, for the points from -2 to 2.
struct Hit {
    float x;
    std::array<float, 5> depths;
    friend void PrintTo(const Hit& hit, std::ostream* out) { *out << hit.x; }
};
class Craters : public Grounds, public testing::WithParamInterface<Hit> {};
INSTANTIATE_TEST_SUITE_P(Hits, Craters,
                         testing::Values(Hit{0, {0, 1, 2, 1, 0}}, Hit{0.5f, {0, 0.3125f, 1.6875f, 1.6875f, 0.3125f}},
                                         Hit{4, {0, 0, 0, 0, 0}}, Hit{500, {0, 0, 0, 0, 0}}));

TEST_P(Craters, AreRoundAndTakeTheEarthBelowAlong) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->GenerateTerrain(1, false);
    std::vector<float> before;
    for (int x = -2; x <= 2; ++x) before.push_back(Height(*hills, x));
    hills->ProjectileTerrainHit({GetParam().x, 0}, 3);
    for (int x = -2; x <= 2; ++x) {
        EXPECT_NEAR(before[size_t(x + 2)] - Height(*hills, x), GetParam().depths[size_t(x + 2)], 1e-4) << x;
        EXPECT_NEAR(hills->bottomSpriteShape->line.Point(x + 21).position.y, Height(*hills, x) - 0.25f, 1e-4);
    }
}

TEST_F(Grounds, AreNeverDugThrough) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->GenerateTerrain(1, false);
    int reshaped = 0;
    hills->reshaped.Add(hills, [&] { ++reshaped; });
    for (int i = 0; i < 15; ++i) hills->ProjectileTerrainHit({3, 0}, 3);
    EXPECT_EQ(Height(*hills, 3), -20);
    EXPECT_EQ(reshaped, 15);
    EXPECT_EQ(hills->bottomSpriteShape->line.Point(0).position.y, Height(*hills, -20) - 30);
}

TEST_F(Grounds, AreGentleWhereCastlesStand) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->hillSize = 10;
    auto steepest = [&](int from, int to) {
        float steepest = 0;
        for (int x = from; x < to; ++x)
            steepest = std::max(steepest, std::abs(Height(*hills, x + 1) - Height(*hills, x)));
        return steepest;
    };
    hills->GenerateTerrain(1, false);
    const float left = steepest(-15, -6), right = steepest(6, 15), middle = steepest(-4, 4);
    hills->castleGround = {5, 16};
    hills->GenerateTerrain(1, false);
    EXPECT_LT(steepest(-15, -6), left / 2);
    EXPECT_LT(steepest(6, 15), right / 2);
    EXPECT_NEAR(steepest(-4, 4), middle, 1e-4) << "the hill between them stays";
}

TEST_F(Grounds, KeepAPlateauForTheTower) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->hillSize = 10;
    hills->towerBounds = {At(3.4f), At(9.6f)};
    hills->towerObj = At(0);
    hills->GenerateTerrain(1, true);
    for (int x = 4; x <= 9; ++x) EXPECT_EQ(Height(*hills, x), Height(*hills, 3));
    EXPECT_NE(Height(*hills, 10), Height(*hills, 9));
    EXPECT_NEAR(hills->towerObj->transform.Position().x, 6.5f, 1e-5);
    EXPECT_NEAR(hills->towerObj->transform.Position().y, Height(*hills, 3) + 2.4f, 1e-5);
}

TEST_F(Grounds, AreSmoothAlsoWithLargeSeeds) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->seed = 9999998;
    hills->hillSize = 10;
    hills->minX = -130;
    hills->maxX = 130;
    hills->GenerateTerrain(1, false);
    for (int x = -130; x < 130; ++x) EXPECT_LT(std::abs(Height(*hills, x + 1) - Height(*hills, x)), 2.5f);
    EXPECT_GT(hills->highestY - hills->lowestY, 1);
}

TEST_F(Grounds, RaiseAnIslandForEachCastle) {
    auto sea = Make<WaterLevelTerrainGen>();
    sea->minX = -60;
    sea->maxX = 60;
    sea->noiseSize = 0;
    sea->flatTop = 0.5f;
    sea->islandCurve = Curve::Linear(0, 0, 1, 1);
    sea->oceanBottomHeight = -8;
    sea->mapData = sea->Object()->Add<MapData>();
    sea->mapData->castleSpawnPoints = {At(-15), At(15)};
    Random::Script({0, 0, 0});  // no luck for either island, and the player's stays
    sea->GenerateTerrain(1);
    EXPECT_NEAR(Height(*sea, -15), 10, 1e-4);
    EXPECT_NEAR(Height(*sea, 12), std::sqrt(std::sin(0.2 * 3.14159265)) * 10, 1e-3);
    EXPECT_NEAR(Height(*sea, 0), -4, 1e-4);   // half way over
    EXPECT_NEAR(Height(*sea, 30), -2, 1e-4);  // 10 units out
    EXPECT_NEAR(Height(*sea, 55), -4, 1e-4);  // no deeper far out
}

TEST_F(Grounds, ThrowPropsAwayFromAHit) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->GenerateTerrain(1, false);
    auto add = [](float x) {
        auto prop = At(x);
        prop->tag = "Prop";
        prop->Add<CircleCollider>();
        return prop;
    };
    auto left = add(-1), right = add(1), far = add(8);
    Random::ForTheEye().Script({20, 20});
    hills->ProjectileTerrainHit({0, 0}, 3);
    EXPECT_EQ(left->Get<RigidBody>()->Velocity(), Vec2(-5, 20));
    EXPECT_EQ(right->Get<RigidBody>()->Velocity(), Vec2(5, 20));
    EXPECT_LT(right->Get<RigidBody>()->Spin(), 0);
    EXPECT_FALSE(far->Get<RigidBody>());
    Frames(8 * 64 + 5);
    EXPECT_TRUE(!left && !right && far);
}

TEST_F(Grounds, CarryPropsOnlyWhileTheyAreThere) {
    auto hills = Make<TobrinProceduralTerrain>();
    hills->spriteShape->Object()->layer = Layers::Ground;
    hills->spriteShape->Object()->Add<SplineCollider>();
    hills->GenerateTerrain(1, false);
    auto bush = At(2), tree = At(10);
    for (const auto& prop : {bush, tree}) {
        float ground = Height(*hills, int(prop->transform.Position().x));
        prop->transform.SetPosition({prop->transform.Position().x, ground});
        prop->Add<Prop>();
    }
    hills->ProjectileHit(10, 3);
    for (const auto& prop : {bush, tree}) prop->Get<Prop>()->DestoryIfNotTouchingGround();
    EXPECT_TRUE(bush && !tree);
}

TEST_F(Grounds, CrackDownwards) {
    auto shape = SceneObject::Create("Line")->Add<SplineShape>();
    for (Vec2 point : {Vec2{0, 0}, Vec2{1, 0}, Vec2{2, 1}}) shape->line.Add({point});
    EXPECT_EQ(DecalSpawner::GetVertexNormal(shape, 0), Vec2(0, -1));
    EXPECT_NEAR(DecalSpawner::GetVertexNormal(shape, 2).x, std::sqrt(0.5f), 1e-5);
    EXPECT_LT(DecalSpawner::GetVertexNormal(shape, 1).y, -0.9f);
}

}  // namespace
