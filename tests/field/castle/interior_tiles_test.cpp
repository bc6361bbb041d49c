#include "field/castle/interior_tiles.h"

#include "tests/engine/object/world.h"

namespace {

using Kind = InteriorTiles::InteriorPieces;

class Interior : public WorldTest {
protected:
    // Rows from the top; # is a tile.
    static InteriorTiles Tiles(const std::vector<std::string>& rows, Vec2 corner = {-0.375f, -0.375f}) {
        std::vector<Ref<SceneObject>> tiles;
        for (size_t y = 0; y < rows.size(); ++y)
            for (size_t x = 0; x < rows[y].size(); ++x) {
                if (rows[y][x] != '#') continue;
                tiles.push_back(SceneObject::Create("Tile"));
                tiles.back()->transform.SetPosition(corner + Vec2{float(x), float(rows.size() - 1 - y)} * 0.25f);
            }
        return InteriorTiles(InteriorTiles::BuildGridAuto(tiles));
    }
};

TEST_F(Interior, EveryTileHasAPlaceOfItsOwnWhereverTheCastleStands) {
    for (float x : {-0.375f, 0.f, 12.625f, -20.4f}) {
        const InteriorTiles tiles = Tiles({"####", "####", "####", "####"}, {x, -0.375f});
        for (int column = 0; column < 4; ++column)
            for (int row = 0; row < 4; ++row)
                EXPECT_TRUE(tiles.Filled(column, row)) << x << ": " << column << ", " << row;
        EXPECT_FALSE(tiles.Filled(4, 0));
        EXPECT_FALSE(tiles.Filled(-1, 3));
    }
}

TEST_F(Interior, TilesKnowTheirOpenSides) {
    const InteriorTiles tiles = Tiles({".##.",  //
                                       "####",  //
                                       "####",  //
                                       "####"});
    EXPECT_EQ(tiles.Classify(1, 1), Kind::full);
    EXPECT_EQ(tiles.Classify(0, 1), Kind::left);
    EXPECT_EQ(tiles.Classify(3, 1), Kind::right);
    EXPECT_EQ(tiles.Classify(1, 0), Kind::bottom);
    EXPECT_EQ(tiles.Classify(0, 0), Kind::bottomLeftEC);
    EXPECT_EQ(tiles.Classify(3, 0), Kind::bottomRightEC);
    EXPECT_EQ(tiles.Classify(0, 2), Kind::topLeftEC);
    EXPECT_EQ(tiles.Classify(2, 3), Kind::topRightEC);
}

TEST_F(Interior, TilesThatTouchAtACornerAreInnerCorners) {
    const InteriorTiles tiles = Tiles({"#..",  //
                                       ".##",  //
                                       ".##"});
    EXPECT_EQ(tiles.Classify(1, 1), Kind::topLeftC);
}

TEST_F(Interior, StepIsTheSmallestDistance) {
    EXPECT_FLOAT_EQ(InteriorTiles::DetectStep({0.5f, 0, 0.25f, 0.25f}, 0.001f), 0.25f);
    EXPECT_FLOAT_EQ(InteriorTiles::DetectStep({3, 3}, 0.001f), -1);
}

}  // namespace
