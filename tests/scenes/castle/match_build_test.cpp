// Both castles on their way into a match, with those controllers that castles can't do without.
#include "core/initialization_controller.h"
#include "core/save/save_controller.h"
#include "engine/data/preferences.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_database.h"
#include "scenes/castle/castles.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"
#include "tests/scenes/castle/castle_yard.h"

namespace {

class MatchBuild : public WorldTest {
protected:
    MatchBuild() {
        auto save = SceneObject::Create("Save");
        save->Add<Mistvale::GameDataManager>()->data = std::make_unique<Mistvale::GameData>();
        saved = save->Add<SaveController>();
    }
    ~MatchBuild() override { Preferences::CloseDevice(); }
    void Begin() {
        auto controllers = SceneObject::Create("Controllers");
        auto blocks = controllers->Add<CastleBuildingBlocks>();
        auto elements = controllers->Add<CastleBuildElements>();
        auto health = controllers->Add<CastleHealthController>();
        jobs = controllers->Add<TimedCastleBuildingController>();
        menu = controllers->Add<CastleBuildingController>();
        AddCastles(controllers);
        for (IInitializable* controller :
             std::initializer_list<IInitializable*>{blocks.Get(), elements.Get(), health.Get(), jobs.Get(), menu.Get()})
            controller->Init();
    }

    PlayerFolder folder;
    Ref<SaveController> saved;
    Ref<TimedCastleBuildingController> jobs;
    Ref<CastleBuildingController> menu;
};

TEST_F(MatchBuild, BeginsWithTheCastleOfTheMenu) {
    Begin();
    EXPECT_TRUE(saved->Exists("PlayerCastle"));
    EXPECT_EQ(menu->GetCastleChunks(), 4);
    EXPECT_EQ(menu->GetEnemyCastleChunks(), 0);
    EXPECT_EQ(menu->GetUnitIndexByPosition({10, 0}), 0);
    EXPECT_EQ(menu->GetUnitIndexByPosition({11, 1}), 1);
    EXPECT_EQ(menu->GetUnitIndexByPosition({11, 0}), -1);

    menu->TriggerInterior();  // the last thing that the player has looked at
    Frames(20);
    menu->FullyBuildCastles();
    Frames(60);
    for (const auto& maker : {menu->castleMaker, menu->enemyCastleMaker}) {
        const auto castle = maker->Get<CastleManager>();
        ASSERT_EQ(castle->StandingPieces().size(), 1u);
        EXPECT_GT(CastleYard::StandingPixels(castle), 2000);
        EXPECT_TRUE(maker->bottomPartCombiner->CombinedSprite);
    }
    EXPECT_GE(menu->GetEnemyCastleChunks(), 4);
}

TEST_F(MatchBuild, KeepsWhatThePlayerHasBuilt) {
    Begin();
    menu->castleMaker->AddPartAtIndex({12, 0});
    menu->castleMaker->UpgradeElement({12, 0});
    menu->castleMaker->Build(true, true);
    EXPECT_EQ(menu->GetCastleChunks(), 5);
    EXPECT_EQ(menu->GetSumOfCastleValuesFromGrid(), 6);
    EXPECT_EQ(saved->Load<CastleGrid::Rows>("PlayerCastle", false)[0][12], 2);
}

TEST_F(MatchBuild, PricesRiseWithTheCastle) {
    Begin();
    for (const auto& [blocks, price] :
         std::vector<std::pair<int, int>>{{0, 50}, {2, 50}, {3, 100}, {6, 600}, {10, 1200}, {16, 2000}})
        EXPECT_EQ(CastleBuildingController::PriceLinear(blocks - 2, 50, 200, 4), price) << blocks;
    EXPECT_EQ(menu->GetAdditionPrice(), 50);
    EXPECT_EQ(menu->GetSideAdditionPrice(), 50);
    menu->castleMaker->AddPartAtIndex({12, 0});
    EXPECT_EQ(menu->GetSideAdditionPrice(), 1000);
    jobs->partsBuilding = {{{9, 0}}, {{10, 2}}};
    EXPECT_EQ(menu->GetSideAdditionPrice(), 10000);
    EXPECT_EQ(ArenaDatabase::Load()->arenas[16].GetRewards()[0].wood, 10000) << "the gift for the last column";
    EXPECT_EQ(menu->GetAdditionPrice(), 100);
    EXPECT_EQ(CastleBuildingController::GetUpgradeWoodPrice(0), 25);
    EXPECT_EQ(CastleBuildingController::GetUpgradeWoodPrice(99), 50000);
}

}  // namespace
