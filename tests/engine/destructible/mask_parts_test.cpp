/*
 * Checks how a mask is divided, on small masks drawn as text and on the test castle. Islands finds
 * what hangs together, Shards breaks a mask up by a seed, and Extract turns one part back into a
 * mask with as much soft edge as its feather allows. The rule behind these tests is that each
 * solid pixel belongs to exactly one part.
 */
#include "engine/destructible/mask_parts.h"

#include <gtest/gtest.h>

#include <string_view>

#include "tests/engine/destructible/test_castle.h"

namespace {

// '#' is solid, '+' a soft edge; the last line is the lowest.
AlphaMask Drawn(std::vector<std::string_view> lines) {
    AlphaMask mask(int(lines[0].size()), int(lines.size()));
    for (int y = 0; y < mask.Height(); ++y)
        for (int x = 0; x < mask.Width(); ++x) {
            // The text is read from its last line upwards, because row 0 of a mask is the lowest.
            // The lines must be equally long.
            char c = lines[lines.size() - 1 - size_t(y)][size_t(x)];
            mask.Set(mask.IndexOf(x, y), c == '#' ? 255 : c == '+' ? 90 : 0);
        }
    return mask;
}

TEST(MaskParts, FindsIslandsAndTheOneThatStays) {
    // Sizes count solid pixels only, and soft ones don't join islands. In the fourth case the two
    // legs meet only in the top row and still make one island: 3 + 2 + 2 = 7. An empty mask has no
    // parts, and its largest is -1.
    struct {
        std::vector<std::string_view> lines;
        std::vector<int> sizes;
        int largest;
    } cases[] = {
        {{"....", "...."}, {}, -1},
        {{"##.#", "#..#"}, {3, 2}, 0},
        {{"##..", "..##"}, {2, 2}, 0},  // touching corners don't hold; the lower of equals stays
        {{"###.#", "#.#.#", "#.#.#"}, {7, 3}, 0},
        {{"#.###", "#++##"}, {2, 5}, 1},
    };
    for (auto& c : cases) {
        MaskParts parts = MaskParts::Islands(Drawn(c.lines));
        std::vector<int> sizes;
        for (auto& part : parts.All()) sizes.push_back(part.solidCount);
        EXPECT_EQ(sizes, c.sizes);
        EXPECT_EQ(parts.Largest(), c.largest);
    }
}

TEST(MaskParts, SoftEdgesGoWithTheNearestIsland) {
    AlphaMask mask = Drawn({"##++++##", "##++++##"});
    MaskParts parts = MaskParts::Islands(mask);
    // The second argument is how far the soft edge may reach from the part's solid pixels: 2 keeps
    // two columns, 1 keeps one, 0 none.
    EXPECT_EQ(parts.Extract(0, 2), Drawn({"##++....", "##++...."}));
    EXPECT_EQ(parts.Extract(1, 1), Drawn({".....+##", ".....+##"}));
    EXPECT_EQ(parts.Extract(1, 0), Drawn({"......##", "......##"}));
}

TEST(MaskParts, ShardsKeepEveryPixelOnce) {
    AlphaMask castle = BuildTestCastle().mask;
    // The feather may change soft pixels only, so the solid counts must agree for both values.
    for (int feather : {0, 3}) {
        MaskParts parts = MaskParts::Shards(castle, 14, 5);
        EXPECT_GE(parts.All().size(), 14u);
        std::vector<int> owners(castle.Pixels().size(), 0);
        for (int i = 0; i < int(parts.All().size()); ++i) {
            AlphaMask shard = parts.Extract(i, feather);
            EXPECT_EQ(shard.SolidCount(), parts.All()[size_t(i)].solidCount);
            EXPECT_EQ(shard.Sharpness(), castle.Sharpness());
            for (size_t p = 0; p < owners.size(); ++p) owners[p] += shard.Pixels()[p] >= AlphaMask::SolidFrom;
        }
        // One owner for a solid pixel, none for the others: a 2 would mean that shards overlap, a
        // 0 on a solid pixel that something was lost.
        for (size_t p = 0; p < owners.size(); ++p) ASSERT_EQ(owners[p], castle.Pixels()[p] >= AlphaMask::SolidFrom);
    }
}

TEST(MaskParts, TheSeedDecidesHowItShatters) {
    AlphaMask block(60, 60, 255);
    auto first = [&](uint32_t seed) { return MaskParts::Shards(block, 6, seed).Extract(0, 3); };
    EXPECT_EQ(first(1), first(1));
    EXPECT_NE(first(1), first(2));
    EXPECT_EQ(MaskParts::Shards(block, 6, 1).All().size(), 6u);
    // Two solid pixels can't make six shards, so there are just two.
    EXPECT_EQ(MaskParts::Shards(Drawn({"##"}), 6, 1).All().size(), 2u);
}

TEST(MaskParts, CountsShardsByTheFullSizePicture) {
    AlphaMask mask(40, 40, 255);
    // 1600 solid pixels * 0.001 = 1.6 gives 2. Halving leaves 400 pixels, but the answer must not
    // change. At 0.2 the product is 320 and the limit of 4 holds.
    EXPECT_EQ(ShardCount(mask, 0.001f, 4), 2);
    mask.Halve();
    EXPECT_EQ(ShardCount(mask, 0.001f, 4), 2);
    EXPECT_EQ(ShardCount(mask, 0.2f, 4), 4);
    EXPECT_EQ(ShardCount(AlphaMask(9, 9), 0.2f, 4), 0);
}

}  // namespace
