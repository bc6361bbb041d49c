#include "field/battlefield/layer_repeat_mask_cache.h"

#include <algorithm>
#include <array>
#include <compare>
#include <map>

#include "engine/math/random.h"

namespace {

// What one row is made from.
struct Row {
    int min = 0, max = 0, seed = 0;
    bool isWhite = true;

    static Row Mask(int gapMin, int gapMax, int seed) {
        auto [min, max] = std::minmax({std::max(gapMin, 0), std::max(gapMax, 0)});
        return {min, max, seed, false};
    }
    friend auto operator<=>(const Row&, const Row&) = default;
};
using Rows = std::vector<Row>;

// Kept while the process lives: there are few, and every background asks again.
std::shared_ptr<Texture> Find(const Rows& rows, int width) {
    static auto& made = *new std::map<std::pair<Rows, int>, std::shared_ptr<Texture>>;
    width = std::max(width, 1);
    std::shared_ptr<Texture>& texture = made[{rows, width}];
    if (texture && texture->IsUsable()) return texture;
    Image image(width, int(rows.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
        std::span<Color32> pixels(&image.At(0, int(i)), size_t(width));
        if (rows[i].isWhite)
            LayerRepeatMaskCache::FillWhite(pixels, width);
        else
            LayerRepeatMaskCache::FillMask(pixels, rows[i].min, rows[i].max, rows[i].seed, width);
    }
    return texture = std::make_shared<Texture>(image, Texture::Edges::Repeat);
}

}  // namespace

std::shared_ptr<Texture> LayerRepeatMaskCache::GetAtlas(const std::vector<ArenaBackgroundLayer>& layers, int width) {
    Rows rows(ArenaBackgroundSO::MostLayers);
    for (size_t i = 0; i < std::min(rows.size(), layers.size()); ++i) {
        const ArenaBackgroundLayer& layer = layers[i];
        if (!layer.repeatEnabled) continue;
        Row row = Row::Mask(layer.repeatGapMin, layer.repeatGapMax, layer.repeatSeed);
        if (row.seed != 0 || row.max != 0) rows[i] = row;
    }
    return Find(rows, width);
}

std::shared_ptr<Texture> LayerRepeatMaskCache::GetWhiteAtlas(int width) {
    return Find(Rows(ArenaBackgroundSO::MostLayers), width);
}

std::shared_ptr<Texture> LayerRepeatMaskCache::GetMask(int gapMin, int gapMax, int seed, int width) {
    return Find({Row::Mask(gapMin, gapMax, seed)}, width);
}

std::shared_ptr<Texture> LayerRepeatMaskCache::GetWhiteMask(int width) { return Find({Row()}, width); }

const std::vector<Color32>& LayerRepeatMaskCache::GetPattern(int gapMin, int gapMax, int seed, int width) {
    static auto& made = *new std::map<std::array<int, 4>, std::vector<Color32>>;
    std::vector<Color32>& pattern = made[{gapMin, gapMax, seed, width}];
    if (pattern.empty()) {
        pattern.resize(size_t(std::max(width, 1)));
        FillMask(pattern, gapMin, gapMax, seed, int(pattern.size()));
    }
    return pattern;
}

void LayerRepeatMaskCache::FillMask(std::span<Color32> colors, int gapMin, int gapMax, int seed, int width) {
    auto [low, high] = std::minmax({std::max(gapMin, 0), std::max(gapMax, 0)});
    RandomSource chance{uint64_t(seed)};
    std::fill_n(colors.begin(), width, Color32(0, 0, 0, 0));
    for (int at = 0; at < width; ++at) {
        colors[size_t(at)] = {255, HashByte(seed, at), 255, 255};
        if (at + 1 < width) at += low == high ? high : chance.Range(low, high + 1);
    }
    // The last gap before the pattern begins anew is no shorter than the others.
    int tail = std::min(low, width - 1);
    std::fill_n(colors.begin() + width - tail, tail, Color32(0, 0, 0, 0));
}

void LayerRepeatMaskCache::FillWhite(std::span<Color32> colors, int width) {
    std::fill_n(colors.begin(), width, Color32());
}

uint32_t LayerRepeatMaskCache::HashU32(uint32_t x) {
    x = (x ^ x >> 16) * 0x7feb352d;
    x = (x ^ x >> 15) * 0x846ca68b;
    return x ^ x >> 16;
}

uint8_t LayerRepeatMaskCache::HashByte(int seed, int tile) {
    return uint8_t(HashU32(uint32_t(seed) ^ uint32_t(tile) * 0x9E3779B9));
}
