#include "field/castle/castle_grid.h"

#include <gmock/gmock.h>

#include <stdexcept>

using testing::ElementsAre;
using Cell = CastleGrid::Cell;

TEST(CastleGrid, OffersTheCellsNextToTheFirstCastle) {
    CastleGrid grid = CastleGrid::NewGame();
    EXPECT_THAT(grid.WhereCanAdd(),
                ElementsAre(Cell{9, 0}, Cell{9, 1}, Cell{10, 2}, Cell{11, 2}, Cell{12, 0}, Cell{12, 1}));

    grid.Set({12, 0}, 1);
    EXPECT_THAT(grid.WhereCanAdd(),
                ElementsAre(Cell{9, 0}, Cell{9, 1}, Cell{10, 2}, Cell{11, 2}, Cell{12, 1}, Cell{13, 0}));
}

TEST(CastleGrid, GrowsIntoTheFullCastleAndNoFurther) {
    CastleGrid grid = CastleGrid::NewGame();
    for (int added = 0; added < 100 && !grid.WhereCanAdd().empty(); ++added) grid.Set(grid.WhereCanAdd().front(), 1);

    EXPECT_EQ(grid.Blocks().size(), 21u);
    EXPECT_EQ(grid.GroundWidth(), 5);
    EXPECT_EQ(grid.HighestRow(), 4);
    EXPECT_TRUE(grid.HasBlock({8, 1}) && grid.HasBlock({14, 1}));
}

TEST(CastleGrid, RoofMarksAreFreeCellsThatCarryNothing) {
    CastleGrid grid = CastleGrid::NewGame();
    const auto offered = grid.WhereCanAdd();
    grid.Set({10, 2}, CastleGrid::roof);
    grid.Set({11, 2}, CastleGrid::roof);

    EXPECT_EQ(grid.WhereCanAdd(), offered);
    EXPECT_EQ(grid.ToRows(), CastleGrid::NewGame().ToRows());
}

TEST(CastleGrid, TellsTheNextCellOfAColumn) {
    CastleGrid grid = CastleGrid::NewGame();
    grid.Set({11, 2}, 1);
    grid.Set({12, 0}, 3);
    for (auto [column, next] : {std::pair{10, Vec2(10, 2)},
                                {11, Vec2(11, 3)},
                                {9, Vec2(9, 0.25f)},  // beside a new block
                                {12, Vec2(12, 0.25f)},
                                {13, Vec2()},  // beside one that has grown
                                {8, Vec2()}})
        EXPECT_EQ(grid.CheckIfCanAddAt(column), next) << column;
    for (int row = 0; row < 4; ++row) grid.Set({10, row}, 1);
    EXPECT_EQ(grid.CheckIfCanAddAt(10), Vec2()) << "it is full";
}

TEST(CastleGrid, MendsASavedPlanOfTheWrongSizeOrLevel) {
    std::vector<std::vector<int>> saved(30, std::vector<int>(25, 99));
    saved[0] = {-1, 3};
    const CastleGrid grid = CastleGrid::FromRows(saved, 8);

    EXPECT_EQ(grid.At({0, 0}), 0);
    EXPECT_EQ(grid.At({1, 0}), 3);
    EXPECT_EQ(grid.At({2, 0}), 0);
    EXPECT_EQ(grid.At({19, 19}), 8);
    EXPECT_THAT(grid.WhereCanUpgrade(8), ElementsAre(Cell{1, 0}));
}

TEST(CastleGrid, RefusesToBuildOutsideTheGrid) {
    CastleGrid grid;
    EXPECT_THROW(grid.Set({20, 0}, 1), std::out_of_range);
    EXPECT_THROW(grid.Set({0, -1}, 1), std::out_of_range);
}
