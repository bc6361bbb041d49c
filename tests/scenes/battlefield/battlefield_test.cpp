// The battlefields as players see them.
#include "scenes/battlefield/battlefield.h"

#include "core/save/save_controller.h"
#include "engine/base/format.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/draw/camera.h"
#include "engine/math/random.h"
#include "field/battlefield/make_ground_destructible.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/moving_level.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "tests/scenes/player.h"

namespace {

class Battlefields : public PlayerTest {
protected:
    explicit Battlefields(Vec2 size = {1600, 800}) : PlayerTest(size) {
        auto saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
        camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->size = 7.5f;
        camera->Place().SetPosition({0, 4});
        auto controllers = SceneObject::Create("Controllers");
        maps = controllers->Add<MapController>();
        AddBattlefield(controllers);
        maps->Init();
        maps->mapIndex = MapController::Hills;
    }

    void ShowArena(int arena, int seed = 77) {
        auto hills = maps->maps[MapController::Hills]->Get<TobrinProceduralTerrain>();
        hills->seed = seed;
        hills->useRandomSeed = false;
        Random::Seed(uint64_t(seed));
        maps->InitMap();
        for (const auto& prop : maps->propsParent->Children()) Destroy(prop);
        maps->SetProps(arena);
        EnviromentalEffectsController::Instance()->PlayEnviromentalEffect(
            maps->arenaMapProps[size_t(arena)].enviromentalEffect);
        Play(0.2);
    }

    // With few pictures: drawing them takes most of the time of a test.
    static void Pass(double seconds) { Application::RunFrames(int(seconds * 20) + 1, 0.05); }

    Ref<Camera> camera;
    Ref<MapController> maps;
};

class Arenas : public Battlefields, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(All, Arenas, testing::Range(0, 25));

TEST_P(Arenas, HaveALookOfTheirOwn) {
    ASSERT_EQ(maps->arenaMapProps.size(), 25u);
    ShowArena(GetParam(), 77 + GetParam() * 31);
    KeepShot(Format("arena_{0:D2}", GetParam()));
    auto scenery = maps->arenaMapProps[size_t(GetParam())].background;
    ASSERT_TRUE(scenery && scenery->IsActive());
    for (const auto& piece : scenery->Children()) {
        Vec3 place = piece->transform.Position();
        float y = 0;
        ASSERT_TRUE(maps->TryGetTerrainYAtX(place.x, y));
        EXPECT_GT(place.y, y - 1) << piece->name << " is buried";
        EXPECT_LT(place.y, y + 0.01f) << piece->name << " floats";
    }
}

TEST_F(Battlefields, LateArenasBorrowTheWeatherToo) {
    maps->InitMap();
    maps->SetProps(31);
    auto weather = EnviromentalEffectsController::Instance();
    auto shown = weather->ActiveEffect();
    int borrowed = SaveController::Instance()->Load("PreviousMapArenaIndex", false, -1);
    weather->PlayEnviromentalEffect(maps->arenaMapProps.at(size_t(borrowed)).enviromentalEffect);
    EXPECT_EQ(shown, weather->ActiveEffect());
}

TEST_F(Battlefields, ShotsDigBurntCraters) {
    ShowArena(0);
    auto hills = maps->maps[MapController::Hills]->Get<TobrinProceduralTerrain>();
    for (float x : {-8.f, -1.f, 7.f, 7.5f}) {
        float y = 0;
        ASSERT_TRUE(maps->TryGetTerrainYAtX(x, y));
        hills->ProjectileTerrainHit({x, y}, 4);
        Pass(0.4);
    }
    KeepShot("craters_fresh");
    Pass(1.5);
    KeepShot("craters");
}

// An arrow of smoke.
TEST_F(Battlefields, ProjectilesTrailSmoke) {
    ShowArena(0);
    auto shot = Instantiate(ParticlesController::Instance()->smokeParticle, Vec3(-9, 4));
    for (int i = 0; i < 40; ++i) {
        shot->transform.SetPosition({-9 + 0.4f * float(i), 4 + 0.15f * float(i) - 0.004f * float(i * i)});
        Play(0.017);
    }
    EXPECT_GT(shot->Child(0)->Get<ParticleSystem>()->Particles().size(), 10u);
    KeepShot("smoke_trail");
}

TEST_F(Battlefields, SlowComputersDrawTheBackgroundSmaller) {
    ShowArena(0);
    Image sharp = Seen();
    ParallaxResolutionScaler::resolutionScale = 0.35f;
    Play(0.05);
    KeepShot("background_scaled");
    Image coarse = Gpu::Capture();
    EXPECT_EQ(camera->layers & Layers::Mask({Layers::Background}), 0u);
    ParallaxResolutionScaler::resolutionScale = 0.5f;
    Play(0.05);
    EXPECT_NE(camera->layers & Layers::Mask({Layers::Background}), 0u);
    // The sky is the same, at its top and above the mountains.
    for (int y : {10, 200}) EXPECT_NEAR(sharp.At(560, y).g, coarse.At(560, y).g, 6);
}

TEST_F(Battlefields, GroundTurnsIntoPixels) {
    ShowArena(0);
    auto land = SceneObject::Create("Land")->Add<SplineShape>();
    land->profile.earth = Color::Hex(0xFF4B4B);
    land->floor = -1;
    for (float x : {-4.f, 0.f, 4.f}) land->line.Add({Vec2{x, 6}});
    land->Refresh();
    land->Object()->Add<MakeGroundDestructible>()->ppu = 30;
    Pass(2.3);
    auto pixels = land->GetInChildren<DestructibleSprite>();
    ASSERT_TRUE(pixels);
    int whole = pixels->SolidCount();
    EXPECT_GT(whole, 500);
    pixels->Press(std::make_shared<Image>(8, 8, Color32()), {0, 3}, {3, 3});
    EXPECT_LT(pixels->SolidCount(), whole);
    KeepShot("ground_of_pixels");
}

TEST_F(Battlefields, IslandsLieInTheSea) {
    maps->mapIndex = MapController::Water;
    maps->isWaterArena = true;
    maps->InitMap();
    maps->SetProps(5);
    camera->size = 12;
    camera->Place().SetPosition({0, 4});
    Play(0.3);
    KeepShot("islands");
}

TEST_F(Battlefields, TheGroundHeaves) {
    maps->isMovingLevel = true;
    ShowArena(10);
    camera->size = 10;
    Play(0.3);
    KeepShot("moving_ground");
    auto level = maps->movingLevel->Get<MovingLevel>();
    EXPECT_EQ(level->movingGears.size(), 20u);
    EXPECT_EQ(level->movingPlatforms.at(3)->turf->GetColor(), maps->arenaMapProps[10].ssProfile.bands.back().color);

    std::vector<float> before;
    for (const auto& gear : level->movingGears) before.push_back(gear->Place().Position().y);
    Play(10);
    int moved = 0;
    for (size_t i = 0; i < before.size(); ++i) moved += level->movingGears[i]->Place().Position().y != before[i];
    EXPECT_GT(moved, 15) << "a few may rest for a while";
}

TEST_F(Battlefields, TheMenuRollsOnToTheNextArena) {
    camera->size = 6;
    camera->Place().SetPosition({0, 0});
    maps->SetMainMenuMapForArena(0);
    Pass(0.5);
    KeepShot("menu_ground");
    maps->SwitchArena(0, 1);
    Pass(2);
    KeepShot("menu_switching");
    EXPECT_TRUE(maps->wheelMoving);
    auto x = [](const Ref<SceneObject>& object) { return object->transform.Position().x; };
    EXPECT_LT(x(maps->maps[MapController::Menu]), -10);
    EXPECT_NEAR(x(maps->arenaMapProps[0].background), x(maps->maps[MapController::Menu]), 0.01f);
    Pass(3.2);
    KeepShot("menu_switched");
    EXPECT_FALSE(maps->wheelMoving);
    EXPECT_NEAR(x(maps->arenaMapProps[1].background), 0, 0.01f);
    maps->SetMainMenuMapForArena(1);  // as the menu does whenever it opens
    KeepShot("menu_opened_after_switch");
    EXPECT_NEAR(x(maps->arenaMapProps[1].background), 0, 0.01f);
}

class NarrowBattlefields : public Battlefields {
protected:
    NarrowBattlefields() : Battlefields({1280, 960}) {}
};

TEST_F(NarrowBattlefields, LookGoodToo) {
    for (int arena : {2, 7, 9, 16}) {
        ShowArena(arena, 40 + arena);
        KeepShot(Format("arena_{0:D2}_4_3", arena));
    }
}

}  // namespace
