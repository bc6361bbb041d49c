#include "field/castle/enemy_castle.h"

#include <gmock/gmock.h>

#include "core/save/save_controller.h"
#include "engine/math/random.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

class Enemy : public WorldTest {
protected:
    Enemy() {
        Random::Seed(7);
        auto object = SceneObject::Create("Save");
        object->Add<Mistvale::GameDataManager>()->data = std::make_unique<Mistvale::GameData>();
        save = object->Add<SaveController>();
    }
    static CastleGrid Player(int blocks, int level = 1) {
        CastleGrid grid = CastleGrid::NewGame();
        while (int(grid.Blocks().size()) < blocks) grid.Set(grid.WhereCanAdd().front(), 1);
        for (CastleGrid::Cell cell : grid.Blocks()) grid.Set(cell, level);
        return grid;
    }
    static int Size(const CastleGrid& grid) { return int(grid.Blocks().size()); }

    PlayerFolder folder;
    Ref<SaveController> save;
};

TEST_F(Enemy, GrowsALegalCastleOfTheSameSize) {
    for (int blocks : {5, 9, 14, 21})
        for (int match = 0; match < 20; ++match) {
            save->Delete("PreviousPlayerBlocksCount");
            const CastleGrid grid = EnemyCastle(Player(blocks)).Grid();
            EXPECT_GE(Size(grid), 5);
            EXPECT_LE(Size(grid), blocks + 1);
            for (CastleGrid::Cell cell : grid.Blocks())
                EXPECT_TRUE(cell.row == 1 || grid.HasBlock({cell.column, 0}))  // only the first floor may hang
                    << cell.column << ", " << cell.row;
        }
}

TEST_F(Enemy, FollowsAGrowingPlayerByOneBlockAMatch) {
    save->Save("PreviousPlayerBlocksCount", false, 6);
    EXPECT_LE(Size(EnemyCastle(Player(12)).Grid()), 7);
    EXPECT_EQ(save->Load<int>("PreviousPlayerBlocksCount", false), 7);
    // A smaller castle counts at once.
    EnemyCastle(Player(5));
    EXPECT_EQ(save->Load<int>("PreviousPlayerBlocksCount", false), 5);
}

TEST_F(Enemy, IsTheFirstCastleUntilThePlayerHasLearntToFight) {
    auto tutorial = SceneObject::Create("Tutorial")->Add<TutorialController>();
    tutorial->Init();
    tutorial->gameElementTutorialIndex = 2;
    EXPECT_EQ(EnemyCastle(Player(12, 4)).Grid().ToRows(), CastleGrid::NewGame().ToRows());
}

TEST_F(Enemy, BlendsLevelsWithoutRepeatingThem) {
    EXPECT_THAT(EnemyCastle::BlendLists({3, 3, 4, 5}, {0, 1, 2, 2}, 0), ElementsAre(3, 3, 4, 5));
    EXPECT_THAT(EnemyCastle::BlendLists({3, 3, 4, 5}, {0, 1, 2, 2}, 1), ElementsAre(0, 1, 2, 2));
    EXPECT_THAT(EnemyCastle::BlendLists({3, 3, 4, 5}, {0, 1, 2, 2}, 0.5f), ElementsAre(0, 1, 3, 4));
    EXPECT_THAT(EnemyCastle::BlendLists({3, 3, 3}, {2, 2, 2}, 0.7f), ElementsAre(2, 3));
}

}  // namespace
