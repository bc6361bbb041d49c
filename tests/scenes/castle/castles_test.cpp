// Real castles on a screen: how they look, and how they fall.
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "field/castle/castle_bottom.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "field/castle/damage/tower_generator.h"
#include "scenes/castle/tower.h"
#include "tests/scenes/castle/castle_yard.h"
#include "tests/scenes/player.h"

namespace {

class Castles : public PlayerTest {
protected:
    static void LookAt(Vec2 middle, float size) {
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->background = Color::Hex(0x9ADCFF);
        camera->size = size;
        camera->Place().SetPosition(middle);
    }
    static Ref<CastleManager> Build(Vec2 place, int blocks, int level, PlayingSide side = PlayingSide::Player) {
        return CastleYard::Build(place, CastleYard::Grown(blocks, level), side);
    }

    CastleYard yard;
};

TEST_F(Castles, ShowThreeSizesAndAllLevels) {
    LookAt({0, 0}, 9);
    const int blocks[] = {4, 12, 21, 12};
    for (int level = 1; level <= 8; ++level)
        Build({-13.f + float((level - 1) % 4) * 8.5f, level > 4 ? -7.f : 1.5f}, blocks[(level - 1) % 4], level,
              level % 2 ? PlayingSide::Player : PlayingSide::Enemy);
    Play(0.1);
    KeepShot("castle_levels");
}

TEST_F(Castles, ShowTheirRoomsWhenTheWallsFade) {
    LookAt({0, 2.2f}, 4.5f);
    auto player = Build({-4, 0}, 21, 2), enemy = Build({4, 0}, 9, 5, PlayingSide::Enemy);
    for (const auto& castle : {player, enemy}) {
        yard.Bake(castle);
        castle->FadeWalls(Color::Clear(), 0.5f);
    }
    Play(0.25);
    KeepShot("castle_walls_fading");
    Play(0.4);
    KeepShot("castle_rooms");
}

TEST_F(Castles, FallInFiveStages) {
    LookAt({0, 2.2f}, 4.5f);
    auto castle = Build({0, 0}, 21, 3);
    yard.Bake(castle);
    const int whole = yard.StandingPixels(castle);
    KeepShot("castle_stage_1");

    struct Shot {
        Vec2 place;
        float size;
    };
    const std::vector<std::vector<Shot>> volleys{{{{-2.1f, 2.7f}, 2}, {{2.6f, 1.2f}, 1.6f}},
                                                 {{{0, 3.4f}, 2.2f}},
                                                 {{{-1.6f, 1}, 2.6f}, {{0.9f, 2}, 2.4f}},
                                                 {{{0, 0.2f}, 3}, {{2, 0.7f}, 2.2f}, {{-2.2f, 0}, 1.8f}}};
    for (size_t i = 0; i < volleys.size(); ++i) {
        for (const Shot& shot : volleys[i]) yard.Hit(castle, shot.place, {shot.size, shot.size});
        Play(0.35);
        KeepShot("castle_stage_" + std::to_string(i + 2));
        Play(3);
    }
    KeepShot("castle_stage_6");
    EXPECT_LT(yard.StandingPixels(castle), whole / 5);
}

TEST_F(Castles, BurnAndBlowUpInTheEnd) {
    LookAt({0, 1.5f}, 5);
    auto player = Build({-4.5f, 0}, 15, 4), enemy = Build({4.5f, 0}, 12, 6, PlayingSide::Enemy);
    yard.Bake(player);
    yard.Bake(enemy);
    for (Vec2 place : {Vec2{0, 0.3f}, Vec2{-1.5f, 1}, Vec2{1.5f, 1}, Vec2{0, 2}}) yard.Hit(enemy, place, {2.6f, 2.6f});
    player->castleMaker->castleBottomHolder->Get<CastleBottom>()->SetSlowed(3);
    enemy->castleMaker->bottomPartCombiner->SetHealthFactor(0.06f);
    enemy->SpawnFire();
    Play(1.3);
    KeepShot("castle_fire_and_ice");
    Play(0.3);
    KeepShot("castle_blast");
}

TEST_F(Castles, ATowerStandsBetweenThem) {
    LookAt({0, 3}, 6);
    auto tower = AddTower();
    Play(0.05);
    tower->GenerateTower();
    Play(0.3);
    auto walls = tower->GetInChildren<DestructibleSprite>();
    ASSERT_TRUE(walls);
    const auto slit = std::make_shared<Image>(4, 4, Color32{255, 255, 255, 255});
    walls->Press(slit, {0, 1.4f}, {6, 0.1f});
    Play(0.4);
    KeepShot("castle_tower");
    Play(3);
    EXPECT_EQ(SceneObject::FindAll<DestructibleSprite>().size(), 1u);
}

}  // namespace
