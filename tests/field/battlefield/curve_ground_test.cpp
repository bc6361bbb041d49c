#include "field/battlefield/curve_ground.h"

#include <gmock/gmock.h>

#include "engine/math/random.h"
#include "tests/engine/object/world.h"

namespace {

class CurveGrounds : public WorldTest {
protected:
    CurveGrounds() {
        map = SceneObject::Create("Map");
        map->SetActive(false);
        auto line = SceneObject::Create("Line", map);
        line->Add<SplineShape>();
        curve = line->Add<CurveTweaker>();
        curve->groundController = SceneObject::Create("Earth", map)->Add<SplineShape>();
        curve->mapData = map->Add<MapData>();
    }
    ~CurveGrounds() override { Random::ForgetScript(); }

    Ref<ProceduralTerrainGeneration> AddGenerator() {
        auto generator = curve->Object()->Add<ProceduralTerrainGeneration>();
        generator->baseFrequency = 0.13f;
        return generator;
    }
    static std::vector<float> Heights(const Spline& line) {
        std::vector<float> heights;
        for (int i = 0; i < line.Count(); ++i) heights.push_back(line.Point(i).position.y);
        return heights;
    }

    Ref<SceneObject> map;
    Ref<CurveTweaker> curve;
};

TEST_F(CurveGrounds, GiveBothCastlesAPlace) {
    curve->topController = curve->Get<SplineShape>();
    curve->topController->Place().SetLocalPosition({100, 2});
    map->SetActive(true);
    const Spline& line = curve->topController->line;
    ASSERT_EQ(line.Count(), 31);
    EXPECT_EQ(line.Point(0).position.x, -15);
    EXPECT_EQ(line.Point(30).position, Vec3(15, 5));
    Random::Script({10, 2});  // the last place for the player, and the third for the enemy
    curve->GenerateTerrain();
    EXPECT_EQ(curve->castleSpawnPositions, (std::vector{Vec3(100, 4.5f), Vec3(112, 2 + line.Point(27).position.y)}));
    EXPECT_EQ(curve->mapData->castleSpawnPoints[1]->transform.Position(), curve->castleSpawnPositions[1]);
    EXPECT_EQ(curve->mapData->powerUpPoints[1]->transform.Position(), Vec3(106, 5 + line.Point(21).position.y));

    curve->minCastleDistance = 40;  // farther than the land reaches
    curve->GenerateTerrain();
    EXPECT_EQ(curve->castleSpawnPositions[1], Vec3(115, 7));
}

TEST_F(CurveGrounds, StretchWithTheirEarth) {
    map->SetActive(true);
    curve->targetLength = 60;
    curve->StretchSpline();
    const Spline &line = curve->topController->line, &earth = curve->groundController->line;
    EXPECT_EQ(line.Point(0).position.x, -30);
    EXPECT_EQ(line.Point(30).position.x, 30);
    ASSERT_EQ(earth.Count(), 33);
    EXPECT_EQ(earth.Point(20).position, line.Point(20).position);
    EXPECT_EQ(earth.Point(31).position.y, -15);
    EXPECT_FALSE(ProceduralTerrainGeneration::GroundPolygonSelfIntersects(earth, 0.001f));
}

TEST_F(CurveGrounds, ReplayTheSeedsThatWereKept) {
    map->SetActive(true);
    auto generator = AddGenerator();
    generator->useSavedSeeds = generator->sequentialPick = true;
    generator->savedSeeds = {11, 22, 33};
    std::vector<std::vector<float>> grounds;
    for (int seed : {11, 22, 33, 11}) {
        generator->Generate();
        EXPECT_EQ(generator->seed, seed);
        grounds.push_back(Heights(curve->topController->line));
    }
    EXPECT_EQ(grounds[0], grounds[3]);
    EXPECT_NE(grounds[0], grounds[1]);
    generator->Generate();
    generator->DropCurrentSeed();
    generator->Generate();
    EXPECT_EQ(generator->seed, 33);
}

struct Outline {
    std::vector<Vec2> points;
    bool crosses;
    friend void PrintTo(const Outline& outline, std::ostream* out) {
        *out << outline.points.size() << (outline.crosses ? "_crossing" : "_simple");
    }
};
class Outlines : public testing::TestWithParam<Outline> {};
INSTANTIATE_TEST_SUITE_P(All, Outlines,
                         testing::Values(Outline{{{0, 0}, {4, 0}, {4, 4}, {0, 4}}, false},
                                         Outline{{{0, 0}, {4, 4}, {4, 0}, {0, 4}}, true},
                                         Outline{{{0, 0}, {4, 0}, {4, 4}, {2, 0.0001f}, {0, 4}}, true},
                                         Outline{{{0, 0}, {4, 0}, {2, 4}}, true}));

TEST_P(Outlines, MustNotCrossThemselves) {
    Spline outline;
    for (Vec2 point : GetParam().points) outline.Add({point});
    EXPECT_EQ(ProceduralTerrainGeneration::GroundPolygonSelfIntersects(outline, 0.001f), GetParam().crosses);
}

TEST_F(CurveGrounds, AreDugByShotsTogetherWithTheirEarth) {
    AddGenerator();
    auto ground = map->Add<CurveGround>();
    ground->spriteShape = curve->Get<SplineShape>();
    ground->bottomSpriteShape = curve->groundController;
    map->SetActive(true);
    ground->GenerateTerrain();
    const auto before = Heights(ground->spriteShape->line);
    ground->ProjectileTerrainHit({3, 0}, 3);
    const auto after = Heights(ground->spriteShape->line), earth = Heights(ground->bottomSpriteShape->line);
    EXPECT_NEAR(after[18], before[18] - 2, 1e-4);
    EXPECT_NEAR(earth[18], after[18], 1e-4);
    EXPECT_EQ(after[5], before[5]);
}

}  // namespace
