#include "engine/draw/packed_picture.h"

#include <lz4hc.h>

#include <algorithm>
#include <array>
#include <ranges>
#include <stdexcept>

namespace {

constexpr int stripPixels = 128 * 1024;  // they stay in the processor's cache

int RowsOfStrip(int width) { return std::max(1, stripPixels / width); }

void AddStrip(std::string& packed, const Color32* pixels, size_t count) {
    const int size = int(count * sizeof(Color32));
    std::string strip(size_t(LZ4_compressBound(size)), '\0');
    const int used =
        LZ4_compress_HC(reinterpret_cast<const char*>(pixels), strip.data(), size, int(strip.size()), LZ4HC_CLEVEL_MIN);
    packed.append(reinterpret_cast<const char*>(&used), sizeof(used));
    packed.append(strip, 0, size_t(used));
}

}  // namespace

std::string PackedPicture::Pack(const Image& image) {
    std::array<Image, Sizes + Blurring> sizes{image};
    for (size_t size = 1; size < sizes.size(); ++size) sizes[size] = sizes[size - 1].Halved();
    std::string packed;
    for (Image& sized : sizes | std::views::reverse) {
        const int rows = RowsOfStrip(sized.width);
        for (int top = 0; top < sized.height; top += rows)
            AddStrip(packed, &sized.At(0, top), size_t(std::min(rows, sized.height - top)) * size_t(sized.width));
    }
    return packed;
}

const PackedPicture::Strip& PackedPicture::Next() {
    const int wide = std::max(1, width >> size), high = std::max(1, height >> size);
    const int rows = std::min(RowsOfStrip(wide), high - top);
    strip.size = size, strip.top = top;
    strip.image.width = wide, strip.image.height = rows;
    strip.image.pixels.resize(size_t(wide) * size_t(rows));
    const int wanted = int(strip.image.pixels.size() * sizeof(Color32));
    int length = 0;
    file.read(reinterpret_cast<char*>(&length), sizeof(length));
    packed.resize(size_t(std::clamp(length, 0, LZ4_compressBound(wanted))));
    file.read(packed.data(), std::streamsize(packed.size()));
    if (!file || LZ4_decompress_safe(packed.data(), reinterpret_cast<char*>(strip.image.pixels.data()),
                                     int(packed.size()), wanted) != wanted)
        throw std::runtime_error("The picture is broken");
    top += rows;
    if (top == high) --size, top = 0;
    return strip;
}
