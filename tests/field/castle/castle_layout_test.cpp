#include "field/castle/castle_layout.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/draw/sprite.h"

namespace {

CastleGrid FullCastle(int level) {
    CastleGrid grid = CastleGrid::NewGame();
    while (!grid.WhereCanAdd().empty()) grid.Set(grid.WhereCanAdd().front(), 1);
    for (CastleGrid::Cell cell : grid.Blocks()) grid.Set(cell, level);
    return grid;
}

CastleLayout Plan(CastleGrid grid, PlayingSide side, const CastleBuildElements* art = nullptr) {
    grid.MarkRoofs();
    return {grid, side, art};
}

void ExpectBounds(const CastleLayout& layout, size_t count, Vec2 low, Vec2 high) {
    ASSERT_EQ(layout.bounds.size(), count);
    Vec2 least = layout.bounds[0].position, most = least;
    for (const auto& [cell, place] : layout.bounds) {
        least = {std::min(least.x, place.x), std::min(least.y, place.y)};
        most = {std::max(most.x, place.x), std::max(most.y, place.y)};
    }
    EXPECT_FLOAT_EQ(least.x, low.x);
    EXPECT_FLOAT_EQ(least.y, low.y);
    EXPECT_FLOAT_EQ(most.x, high.x);
    EXPECT_FLOAT_EQ(most.y, high.y);
}

CastleBuildElements::Pictures Named(const std::string& name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    return {sprite};
}

float PlaceOf(const CastleLayout& layout, const std::string& sprite) {
    for (const CastleLayout::Piece& piece : layout.pieces)
        if (piece.sprite && piece.sprite->name == sprite) return piece.position.x;
    return 99;
}

}  // namespace

TEST(CastleLayout, MeasuresTheSmallestAndTheLargestCastle) {
    ExpectBounds(Plan(CastleGrid::NewGame(), PlayingSide::Player), 18, {-1.1f, -0.5f}, {1.1f, 3});
    ExpectBounds(Plan(FullCastle(1), PlayingSide::Player), 54, {-3.6f, -0.5f}, {3.6f, 6});
}

TEST(CastleLayout, TheTowerOfASmallCastleStandsAwayFromTheOpponent) {
    CastleBuildElements art;
    art.roofs = Named("cold");
    art.roofsEnemy = Named("warm");
    EXPECT_FLOAT_EQ(PlaceOf(Plan(CastleGrid::NewGame(), PlayingSide::Player, &art), "warm"), -0.5f);
    EXPECT_FLOAT_EQ(PlaceOf(Plan(CastleGrid::NewGame(), PlayingSide::Enemy, &art), "cold"), 0.5f);
}

TEST(CastleLayout, BlocksJoinTheirNeighbours) {
    using enum AttachDirection;
    CastleBuildElements art;
    art.elements = {{Named("end"), WallType::wall, {left, up, down}},
                    {Named("middle"), WallType::wall, {down, right, up, left}},
                    {Named("bay"), WallType::wall, {right, up}},
                    {Named("topper"), WallType::topper, {down, left}}};
    EXPECT_EQ(art.GetSpriteElement({right, left, up, down}, WallType::wall, 0)->name, "middle");
    EXPECT_EQ(art.GetSpriteElement({up, right}, WallType::wall, 9)->name, "bay");
    EXPECT_EQ(art.GetSpriteElement({left, down}, WallType::topper, -1)->name, "topper");
    // Never drawn: the most similar one.
    EXPECT_EQ(art.GetSpriteElement({left, up}, WallType::wall, 0)->name, "end");
    EXPECT_EQ(art.GetSpriteElement({left}, WallType::tower, 0), nullptr);
}
