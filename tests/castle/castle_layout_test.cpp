#include "castle/castle_layout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

namespace {

CastleGrid FullCastle(int level) {
    CastleGrid grid = CastleGrid::NewGame();
    while (!grid.WhereCanAdd().empty()) grid.Set(grid.WhereCanAdd().front(), 1);
    for (CastleGrid::Cell cell : grid.Blocks()) grid.Set(cell, level);
    return grid;
}

void ExpectBounds(const CastleLayout& layout, size_t count, Vec2 low, Vec2 high) {
    ASSERT_EQ(layout.bounds.size(), count);
    const auto [left, right] =
        std::minmax_element(layout.bounds.begin(), layout.bounds.end(), [](Vec2 a, Vec2 b) { return a.x < b.x; });
    const auto [bottom, top] =
        std::minmax_element(layout.bounds.begin(), layout.bounds.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
    EXPECT_FLOAT_EQ(left->x, low.x);
    EXPECT_FLOAT_EQ(right->x, high.x);
    EXPECT_FLOAT_EQ(bottom->y, low.y);
    EXPECT_FLOAT_EQ(top->y, high.y);
}

float RoofX(const CastleLayout& layout, const std::string& sprite) {
    const auto roof = std::find_if(layout.pieces.begin(), layout.pieces.end(),
                                   [&](const auto& piece) { return piece.sprite == sprite; });
    return roof == layout.pieces.end() ? 99 : roof->position.x;
}

}  // namespace

TEST(CastleLayout, MeasuresTheSmallestAndTheLargestCastle) {
    ExpectBounds({CastleGrid::NewGame(), CastleSide::Player}, 18, {-1.1f, -0.5f}, {1.1f, 3});
    ExpectBounds({FullCastle(1), CastleSide::Player}, 54, {-3.6f, -0.5f}, {3.6f, 6});
}

TEST(CastleLayout, TheTowerOfASmallCastleStandsAwayFromTheOpponent) {
    EXPECT_FLOAT_EQ(RoofX({CastleGrid::NewGame(), CastleSide::Player}, "castle/roof_warm_1"), -0.5f);
    EXPECT_FLOAT_EQ(RoofX({CastleGrid::NewGame(), CastleSide::Enemy}, "castle/roof_cold_1"), 0.5f);
}

TEST(CastleLayout, EveryPieceOfEveryLevelIsDrawn) {
    for (int level = 1; level <= 8; ++level)
        for (CastleSide side : {CastleSide::Player, CastleSide::Enemy})
            for (const auto& piece : CastleLayout(FullCastle(level), side).pieces)
                EXPECT_TRUE(std::filesystem::exists("content/art/" + piece.sprite + ".svg")) << piece.sprite;
}
