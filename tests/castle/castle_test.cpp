// Real castles on a screen: how they look, and how they fall.
#include "castle/castle.h"

#include "engine/draw/camera.h"
#include "tests/scenes/player.h"

namespace {

CastleGrid Grown(int blocks, int level) {
    CastleGrid grid = CastleGrid::NewGame();
    while (int(grid.Blocks().size()) < blocks) grid.Set(grid.WhereCanAdd().back(), 1);
    for (CastleGrid::Cell cell : grid.Blocks()) grid.Set(cell, level);
    return grid;
}

class Castles : public PlayerTest {
protected:
    void LookAt(Vec2 middle, float size) {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x9ADCFF);
        camera->size = size;
        camera->Place().SetPosition(middle);
    }
    Ref<Castle> Build(Vec2 place, int blocks, int level, CastleSide side = CastleSide::Player) {
        auto castle = SceneObject::Create("Castle")->Add<Castle>();
        castle->Place().SetPosition(place);
        castle->Build(Grown(blocks, level), side);
        return castle;
    }
};

TEST_F(Castles, ShowThreeSizesAndAllLevels) {
    LookAt({0, 0}, 9);
    const int blocks[] = {4, 12, 21, 12};
    for (int level = 1; level <= 8; ++level)
        Build({-13.f + float((level - 1) % 4) * 8.5f, level > 4 ? -8.f : 1.f}, blocks[(level - 1) % 4], level,
              level % 2 ? CastleSide::Player : CastleSide::Enemy);
    Play(0.1);
    KeepShot("castle_levels");
}

TEST_F(Castles, LoseWhatACutSeparates) {
    LookAt({0, 2.5f}, 5);
    auto castle = Build({0, 0}, 21, 3);
    castle->Bake();
    Play(0.1);
    KeepShot("castle_baked");
    EXPECT_FLOAT_EQ(castle->Health(), 1);

    auto slit = std::make_shared<Image>(4, 4, Color32{255, 255, 255, 255});
    castle->Walls()->Press(slit, {0, 2.5f}, {12, 0.3f});
    Play(0.3);
    KeepShot("castle_cut");
    EXPECT_LT(castle->Health(), 0.8f);
    EXPECT_GT(castle->Health(), 0.3f);
    EXPECT_FALSE(castle->IsDestroyed());
    EXPECT_GT(SceneObject::FindAll<DestructibleSprite>().size(), 2u);

    Play(3);
    EXPECT_EQ(SceneObject::FindAll<DestructibleSprite>().size(), 1u);

    castle->Walls()->Press(slit, {0, 1}, {12, 2.9f});
    Play(0.1);
    EXPECT_TRUE(castle->IsDestroyed());
}

}  // namespace
