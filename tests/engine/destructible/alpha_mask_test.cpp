/*
 * Cuts holes into masks with stamps, heals them and halves masks, comparing counts of solid
 * pixels. A stamp works on a mask beside the whole one it came from, which healing needs to know
 * what was there.
 */
#include "engine/destructible/alpha_mask.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/destructible/stamp.h"
#include "tests/engine/destructible/test_castle.h"

namespace {

// Counts from the pixels themselves, to hold against the mask's own SolidCount.
int Recount(const AlphaMask& mask) {
    return int(
        std::count_if(mask.Pixels().begin(), mask.Pixels().end(), [](int a) { return a >= AlphaMask::SolidFrom; }));
}

TEST(AlphaMask, HalvingKeepsTheShapeAndDoublesTheSharpness) {
    // The odd width shows that halving rounds up: 301, 151, 76. Two halvings leave a sixteenth of
    // the area, give or take the rim.
    Image disc(301, 200);
    for (int y = 0; y < 200; ++y)
        for (int x = 0; x < 301; ++x)
            if (std::hypot(x - 150, y - 100) < 80) disc.At(x, y).a = 255;
    AlphaMask mask(disc);
    int full = mask.SolidCount();
    mask.Halve();
    mask.Halve();
    EXPECT_EQ(mask.Width(), 76);
    EXPECT_EQ(mask.Height(), 50);
    EXPECT_EQ(mask.Sharpness(), 4);
    EXPECT_NEAR(mask.SolidCount(), full / 16, 15);
    EXPECT_EQ(mask.SolidCount(), Recount(mask));
}

TEST(Stamp, CutsTheRectangleItCovers) {
    Image block(8, 8, {0, 0, 0, 255});
    struct {
        Vec2 centre, size;
        float angle;
        int pixels;
        // Right and bottom are exclusive: a width of 10 around 20 runs from 15 to 25.
        PixelRect changed;
    } cases[] = {
        {{20, 20}, {10, 4}, 0, 40, {15, 18, 25, 22}},
        {{20, 20}, {10, 4}, 90, 40, {18, 15, 22, 25}},
        {{0, 20}, {10, 4}, 0, 20, {0, 18, 5, 22}},  // half of it lies beyond the border
        {{-50, 20}, {10, 4}, 0, 0, {}},
        {{20, 20}, {0, 4}, 0, 0, {}},
    };
    for (auto& c : cases) {
        AlphaMask whole(40, 40, 255), mask = whole;
        std::vector<int> turned;
        EXPECT_EQ(Stamp::At(block, c.centre, c.size, c.angle).Press(mask, whole, &turned), c.changed);
        EXPECT_EQ(whole.SolidCount() - mask.SolidCount(), c.pixels);
        EXPECT_EQ(int(turned.size()), c.pixels);
        for (int index : turned) EXPECT_EQ(mask.Pixels()[size_t(index)], 0);
    }
}

TEST(Stamp, LiesTurnedAndMirroredAsItsShape) {
    // One solid quarter shows how the stamp lies. Ten by ten around (10, 10), its lower right
    // covers x 10 to 15 and y 5 to 10, hence 25 pixels and a hole at (12, 7). A negative right
    // mirrors it to x 7.
    Image corner(2, 2);
    corner.At(1, 1).a = 255;  // lower right
    AlphaMask whole(20, 20, 255);
    struct {
        Vec2 right, up;
        int x, y;  // where the hole must be
    } cases[] = {{{10, 0}, {0, 10}, 12, 7}, {{-10, 0}, {0, 10}, 7, 7}, {{0, 10}, {-10, 0}, 12, 12}};
    for (auto& c : cases) {
        AlphaMask mask = whole;
        Stamp{&corner, {10, 10}, c.right, c.up}.Press(mask, whole);
        EXPECT_EQ(whole.SolidCount() - mask.SolidCount(), 25);
        EXPECT_FALSE(mask.IsSolid(c.x, c.y));
    }
}

TEST(Stamp, HealsWhatWasThereAndNoMore) {
    TestCastle castle = BuildTestCastle();
    AlphaMask mask = castle.mask;
    Image blast = BlastShape(64), block(4, 4, {0, 0, 0, 255});
    for (int i = 0; i < 40; ++i) {
        // The blasts overlap, so pixels already gone must not be counted twice.
        Stamp::At(blast, {float(i * 37 % 128), float(i * 53 % 128)}, {17, 23}, float(i * 31)).Press(mask, castle.mask);
        ASSERT_EQ(mask.SolidCount(), Recount(mask));
    }
    EXPECT_LT(mask.SolidCount(), castle.mask.SolidCount());
    // Covers the whole mask, so every pixel must return to its former alpha, and those that were
    // empty must stay so.
    Stamp::At(block, {64, 64}, {200, 200}, 0, Stamp::Mode::Heal).Press(mask, castle.mask);
    EXPECT_EQ(mask, castle.mask);
}

}  // namespace
