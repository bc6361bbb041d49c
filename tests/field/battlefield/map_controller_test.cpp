#include "field/battlefield/map_controller.h"

#include "core/save/save_controller.h"
#include "engine/data/preferences.h"
#include "engine/math/random.h"
#include "engine/physics/box_collider.h"
#include "field/battlefield/map_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

namespace {

// Four maps with a flat floor each, and 25 dressings with one prop.
class Maps : public WorldTest {
protected:
    Maps() {
        auto save = SceneObject::Create("Save");
        save->Add<Mistvale::GameDataManager>()->data = std::make_unique<Mistvale::GameData>();
        saved = save->Add<SaveController>();
        progress = Start<ArenaProgressionController>();
        tutorial = Start<TutorialController>();
        tutorial->gameElementTutorialIndex = 3;
        maps = Start<MapController>();
        for (int i = 0; i < 4; ++i) maps->maps.push_back(MakeMap());
        auto bush = SceneObject::CreateTemplate("Bush");
        maps->arenaMapProps.resize(25);
        for (auto& dressing : maps->arenaMapProps) dressing.props = {bush};
        maps->propsParent = SceneObject::Create("Props");
        maps->rightBound = SceneObject::Create("Right");
    }
    ~Maps() override {
        Random::ForgetScript();
        Preferences::CloseDevice();
    }

    template <class T>
    static Ref<T> Start() {
        auto controller = SceneObject::Create("Controller")->Add<T>();
        controller->Init();
        return controller;
    }
    static Ref<SceneObject> MakeMap() {
        auto map = SceneObject::Create("Map");
        auto floor = SceneObject::Create("Floor", map);
        floor->layer = Layers::Ground;
        floor->Add<BoxCollider>()->SetBox({0, -1}, {300, 2});
        for (const char* name : {"Body", "Scenery"}) SceneObject::Create(name, map);
        map->Add<MapData>()->powerUpPoints = {SceneObject::Create("Power-up", map)};
        return map;
    }

    PlayerFolder folder;
    Ref<SaveController> saved;
    Ref<ArenaProgressionController> progress;
    Ref<TutorialController> tutorial;
    Ref<MapController> maps;
};

TEST_F(Maps, NewPlayersFightOnTheFirstMap) {
    tutorial->gameElementTutorialIndex = 0;
    maps->InitMap();
    EXPECT_EQ(maps->ActiveMap(), maps->maps[MapController::Tutorial]);
    EXPECT_TRUE(maps->ActiveMap()->IsActive());
    EXPECT_FALSE(maps->maps[MapController::Menu]->IsActive());
}

TEST_F(Maps, ForcedSpecialLevelsNeverRepeatTheirKind) {
    maps->DEBUG_FORCE_SPECIAL_MAP = true;
    int previous = -1;
    for (int match = 0; match < 20; ++match) {
        maps->isWaterArena = maps->isMovingLevel = maps->isTowerLevel = false;
        maps->InitMap();
        int kind = maps->isWaterArena ? 0 : maps->isMovingLevel ? 1 : 2;
        EXPECT_NE(kind, previous);
        EXPECT_EQ(kind, saved->Load("PreviousSpecialIndex", false, -1));
        EXPECT_EQ(maps->mapIndex, kind == 0 ? MapController::Water : MapController::Hills);
        previous = kind;
    }
}

TEST_F(Maps, LaterArenasBorrowADressingButNeverTheLastOne) {
    maps->mapIndex = MapController::Hills;
    maps->InitMap();
    for (int match = 0, previous = 24; match < 10; ++match) {
        maps->SetProps(31);
        int drawn = saved->Load("PreviousMapArenaIndex", false, -1);
        EXPECT_TRUE(drawn >= 0 && drawn <= 24 && drawn != previous) << drawn;
        previous = drawn;
    }
}

TEST_F(Maps, ANewArenaLooksLikeItself) {
    maps->arenaMapProps.push_back({.props = {SceneObject::CreateTemplate("Candy")}});
    maps->mapIndex = MapController::Hills;
    maps->InitMap();
    maps->SetProps(25);
    EXPECT_EQ(maps->propsParent->Child(0)->name, "Candy");
}

TEST_F(Maps, PropsKeepAwayFromThePowerUp) {
    maps->mapIndex = MapController::Hills;
    maps->InitMap();
    for (int match = 0; match < 10; ++match) maps->SetProps(3);
    auto props = maps->propsParent->Children();
    EXPECT_GT(props.size(), 500u);
    for (const auto& prop : props) {
        EXPECT_GE(std::abs(prop->transform.Position().x), 2);
        EXPECT_NEAR(prop->transform.Position().y, -0.1f, 1e-4);
        EXPECT_EQ(prop->tag, "Prop");
    }
}

TEST_F(Maps, FindTheGroundBelowObstacles) {
    maps->mapIndex = MapController::Hills;
    maps->InitMap();
    auto obstacle = SceneObject::Create("Wall");
    obstacle->tag = "Obstacle";
    obstacle->layer = Layers::Ground;
    obstacle->transform.SetPosition({5, 3});
    obstacle->Add<BoxCollider>();
    float y = 9;
    EXPECT_TRUE(maps->TryGetTerrainYAtX(5, y));
    EXPECT_NEAR(y, 0, 1e-4);
    EXPECT_FALSE(maps->TryGetTerrainYAtX(400, y));
}

}  // namespace
