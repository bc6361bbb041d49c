/*
 * Bakes small scenes and checks single pixels against colours worked out by hand: how sprites
 * cover and tint each other, how the right and up vectors place a picture, and how a fine pattern
 * shrinks. Sprites hold pointers to their images, so each image here outlives the composer that
 * bakes it.
 */
#include "engine/destructible/composer.h"

#include <gtest/gtest.h>

#include "engine/destructible/alpha_mask.h"

namespace {

const Image red(4, 4, {255, 0, 0}), blue(4, 4, {0, 0, 255}), glass(4, 4, {0, 0, 255, 128});

TEST(Composer, LaysSpritesByOrderAndTint) {
    auto at = [](const Image& picture, int order, Color tint = Color::White()) {
        auto sprite = Composer::Sprite::At(picture, {0, 0}, {2, 2});
        sprite.order = order;
        sprite.tint = tint;
        return sprite;
    };
    // With equal order the later sprite lies on top; otherwise order beats the sequence of adding.
    // Glass has alpha 128, so red keeps 255 * 127 / 255 = 127 and blue gets 128. A tint
    // multiplies: 255 * 0.2 = 51.
    struct {
        std::vector<Composer::Sprite> sprites;
        Color32 centre;
    } cases[] = {
        {{at(red, 0), at(blue, 0)}, {0, 0, 255}},
        {{at(red, 1), at(blue, 0)}, {255, 0, 0}},
        {{at(red, 0), at(glass, 1)}, {127, 0, 128}},
        {{at(glass, 0)}, {0, 0, 255, 128}},  // the colour doesn't darken where nothing is behind
        {{at(red, 0, {0.2f, 1, 1, 1})}, {51, 0, 0}},
        {{at(red, 0), at(blue, 1, Color::Clear())}, {255, 0, 0}},
    };
    for (auto& c : cases) {
        Composer composer;
        for (auto& sprite : c.sprites) composer.Add(sprite);
        EXPECT_EQ(composer.Bake({-2, -2, 4, 4}, 16, 16).At(8, 8), c.centre);
    }
}

TEST(Composer, TurnsMirrorsAndScales) {
    Image flag(2, 1);
    flag.At(0, 0) = {255, 0, 0};
    flag.At(1, 0) = {0, 0, 255};
    // The vectors span the full width and height. redX and redY name a pixel in the red half, with
    // redY counted from the bottom: mirrored, red moves from columns 2 and 3 to 4 and 5.
    struct {
        Vec2 right, up;
        int redX, redY;
    } cases[] = {{{4, 0}, {0, 4}, 2, 4}, {{-4, 0}, {0, 4}, 5, 4}, {{0, 4}, {-4, 0}, 4, 2}};
    for (auto& c : cases) {
        Composer composer;
        composer.Add({&flag, {10, 10}, c.right, c.up});
        EXPECT_EQ(composer.Bounds(), Rect(8, 8, 4, 4));
        Image baked = composer.Bake({6, 6, 8, 8}, 8, 8);
        // One pixel is one unit here, and row 0 of an image is the top, hence 7 - redY.
        EXPECT_EQ(baked.At(c.redX, 7 - c.redY), Color32(255, 0, 0));
        EXPECT_EQ(baked.At(0, 0).a, 0);
        EXPECT_NEAR(AlphaMask(baked).SolidCount(), 16, 4);
    }
}

// Fine patterns turn to their mean, and don't flicker.
TEST(Composer, ShrinksFinePicturesWithoutNoise) {
    Image fine(512, 512);
    for (int y = 0; y < 512; ++y)
        for (int x = 0; x < 512; ++x) fine.At(x, y) = (x + y) % 2 ? Color32(200, 200, 200) : Color32(100, 100, 100);
    Composer composer;
    composer.Add(Composer::Sprite::At(fine, {0, 0}, {1, 1}, 20));
    // 32 pixels for 0.8 units make 40 per unit, so each baked pixel covers about 12.8 picture
    // pixels a side. Picking single ones would give 100 or 200 instead of the mean, 150.
    Image baked = composer.Bake({-0.4f, -0.4f, 0.8f, 0.8f}, 32, 32);
    for (int y = 8; y < 24; ++y)
        for (int x = 8; x < 24; ++x) EXPECT_NEAR(baked.At(x, y).r, 150, 2);
}

}  // namespace
