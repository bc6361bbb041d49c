/*
 * Paints a castle by formula, with no files to load, so tests can rely on its exact pixels. Wall
 * and Roof make blocks, BuildTestCastle stacks them in a Composer, bakes one picture and derives
 * the smaller mask from its alpha. BlastShape supplies the stamp for shots, and Masked joins
 * picture and mask again for looking at. Changing a number in the castle's drawing can change the
 * fingerprints that tests compare.
 */
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/destructible/alpha_mask.h"
#include "engine/destructible/composer.h"

// A castle as the game has them, baked from blocks, and a blast to shoot at it: for tests
// and benchmarks.

struct TestCastle {
    Image picture;   // 1024 x 1024
    AlphaMask mask;  // 128 x 128
};

namespace TestCastleParts {

// The 128 in Wall and Roof is half of this, and the window's measures are made for it too, so they
// must change together.
constexpr int BlockSize = 256;

// Mixes the place in wrapping 32-bit numbers and keeps the top five bits, so the result is 0 to 31
// and the same for the same place.
inline uint8_t Noise(int x, int y) {
    return uint8_t((uint32_t(x) * 374761393u + uint32_t(y) * 668265263u) * 1274126177u >> 27);
}

inline Image Wall(Color32 stone, bool hasWindow) {
    Image block(BlockSize, BlockSize);
    for (int y = 0; y < BlockSize; ++y)
        for (int x = 0; x < BlockSize; ++x) {
            // Rows are 43 pixels high and stones 85 wide. Odd rows are shifted by 42, about half a
            // stone.
            int row = y / 43, inRow = y % 43, inStone = (x + row % 2 * 42) % 85;
            bool isJoint = inRow < 4 || inStone < 4;
            // Joints are darker by 60, and the upper rim of a stone is lighter by 25. The coarse
            // noise adds -16 to 15, the fine one 0 to 10 for patches of 3 x 3.
            int light = (isJoint      ? -60
                         : inRow > 36 ? 25
                                      : 0) +
                        Noise(x / 85 + row % 2, row) - 16 + Noise(x / 3, y / 3) / 3;
            // Clamped before the cast, or a bright stone would wrap round to dark.
            auto part = [&](int v) { return uint8_t(std::clamp(v + light, 0, 255)); };
            block.At(x, BlockSize - 1 - y) = {part(stone.r), part(stone.g), part(stone.b)};
            // Below y = 140 dy is 0, so the window has straight sides; above, the distance rounds
            // it into an arch. Radius 45 bounds the frame and 33 the opening, which starts 12
            // pixels higher.
            int dx = x - 128, dy = std::max(y - 140, 0);
            if (hasWindow && y > 60 && dx * dx + dy * dy < 45 * 45)
                block.At(x, BlockSize - 1 - y) =
                    dx * dx + dy * dy < 33 * 33 && y > 72 ? Color32{52, 40, 66} : Color32{236, 214, 170};
        }
    return block;
}

inline Image Roof(Color32 tile) {
    Image roof(BlockSize, BlockSize);
    for (int y = 0; y < BlockSize; ++y)
        for (int x = 0; x < BlockSize; ++x) {
            // Leaves a triangle: the full width at the bottom, a single pixel at the top. The rest
            // stays as the image was made.
            if (std::abs(x - 128) > (BlockSize - y) / 2) continue;
            int light = (y % 36 < 6 ? -50 : 0) + (x - 128) / 5 + (x + y / 36 * 20) % 40 / 4;
            auto part = [&](int v) { return uint8_t(std::clamp(v + light, 0, 255)); };
            roof.At(x, BlockSize - 1 - y) = {part(tile.r), part(tile.g), part(tile.b)};
        }
    return roof;
}

}  // namespace TestCastleParts

inline TestCastle BuildTestCastle() {
    using namespace TestCastleParts;
    Image wall = Wall({176, 158, 140}, false), window = Wall({188, 166, 142}, true), roof = Roof({196, 74, 58});
    Composer composer;
    const int heights[] = {4, 2, 3, 2, 5};
    for (int column = 0; column < 5; ++column) {
        for (int row = 0; row < heights[column]; ++row)
            composer.Add(Composer::Sprite::At((row + column) % 2 ? window : wall, {float(column), float(row)}, {1, 1}));
        // Heights 4, 3 and 5 get a roof. It is 1.1 high, so its lower edge lies 0.05 below the top
        // of the wall and no gap shows.
        if (heights[column] > 2)
            composer.Add(Composer::Sprite::At(roof, {float(column), float(heights[column])}, {1.25f, 1.1f}));
    }
    TestCastle castle;
    // The frame starts 0.01 below the lowest blocks, about 1.5 pixels at 146 pixels per unit. The
    // images must live until this call, as the sprites point to them.
    castle.picture = composer.Bake({-1.5f, -0.51f, 7, 7}, 1024, 1024);
    castle.mask = AlphaMask(castle.picture);
    // 1024 becomes 512, 256 and then 128, so one mask pixel stands for 8 x 8 of the picture.
    for (int step = 0; step < 3; ++step) castle.mask.Halve();
    return castle;
}

// A round blast with a ragged edge.
inline Image BlastShape(int size) {
    Image shape(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            double dx = (x + 0.5) / size * 2 - 1, dy = (y + 0.5) / size * 2 - 1, angle = std::atan2(dy, dx);
            // The radius stays between 0.74 and 0.98, so the edge never reaches the image's border
            // at 1.
            double edge = 0.86 + 0.07 * std::sin(angle * 7) + 0.05 * std::sin(angle * 12 + 1);
            // Alpha falls from full to none over 1/12 of the half width, about 2.7 pixels for a
            // size of 64.
            double inside = std::clamp((edge - std::sqrt(dx * dx + dy * dy)) * 12, 0., 1.);
            shape.At(x, y) = {255, 255, 255, uint8_t(std::lround(inside * 255))};
        }
    return shape;
}

// The picture as the screen shows it: cut out by the mask.
inline Image Masked(const Image& picture, const AlphaMask& mask) {
    Image shown = picture;
    for (int y = 0; y < shown.height; ++y)
        for (int x = 0; x < shown.width; ++x) {
            // Lines up pixel centres. From 1024 to 128, x = 0 gives 0.5 / 8 - 0.5 = -0.4375, so
            // the blend also asks the mask for pixels one step outside its border.
            float u = (float(x) + 0.5f) * float(mask.Width()) / float(shown.width) - 0.5f;
            float v = (float(y) + 0.5f) * float(mask.Height()) / float(shown.height) - 0.5f;
            // Floor is needed for these negative values, as a plain cast would turn -0.4375 into 0
            // instead of -1.
            int left = int(std::floor(u)), bottom = int(std::floor(v));
            float right = u - float(left), up = v - float(bottom);
            float alpha = (mask.At(left, bottom) * (1 - right) + mask.At(left + 1, bottom) * right) * (1 - up) +
                          (mask.At(left, bottom + 1) * (1 - right) + mask.At(left + 1, bottom + 1) * right) * up;
            // Steepens the edge around one half, which stays where it is. With a sharpness of 4,
            // 0.6 becomes 0.9.
            alpha = std::clamp((alpha / 255 - 0.5f) * float(mask.Sharpness()) + 0.5f, 0.f, 1.f);
            Color32& pixel = shown.At(x, shown.height - 1 - y);
            pixel.a = uint8_t(float(pixel.a) * alpha);
        }
    return shown;
}
