#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/draw/texture.h"
#include "field/battlefield/arena_background.h"

// Decides where the copies of a background's layers stand, and where gaps are. Equal settings give the same pattern on
// every computer: red is 255 where a copy stands, and green a random value of that copy. Shaders read it from a texture
// with a row for each layer.
class LayerRepeatMaskCache {
public:
    static std::shared_ptr<Texture> GetAtlas(const std::vector<ArenaBackgroundLayer>& layers, int width);
    static std::shared_ptr<Texture> GetWhiteAtlas(int width);
    static std::shared_ptr<Texture> GetMask(int gapMin, int gapMax, int seed, int width);
    static std::shared_ptr<Texture> GetWhiteMask(int width);

    static const std::vector<Color32>& GetPattern(int gapMin, int gapMax, int seed, int width);

    static void FillMask(std::span<Color32> colors, int gapMin, int gapMax, int seed, int width);
    static void FillWhite(std::span<Color32> colors, int width);
    static uint32_t HashU32(uint32_t x);
    static uint8_t HashByte(int seed, int tile);
};
