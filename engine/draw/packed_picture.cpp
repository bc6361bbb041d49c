#include "engine/draw/packed_picture.h"

#include <lz4hc.h>

#include <algorithm>
#include <cstring>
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
    std::string packed;
    Image sized = image;
    for (int size = 0; size < Sizes; ++size) {
        if (size > 0) sized = sized.Halved();
        const int rows = RowsOfStrip(sized.width);
        for (int top = 0; top < sized.height; top += rows)
            AddStrip(packed, &sized.At(0, top), size_t(std::min(rows, sized.height - top)) * size_t(sized.width));
    }
    return packed;
}

const PackedPicture::Strip* PackedPicture::Next() {
    if (size == Sizes) return nullptr;
    const int wide = std::max(1, width >> size), high = std::max(1, height >> size);
    const int rows = std::min(RowsOfStrip(wide), high - top);
    strip.size = size, strip.top = top;
    strip.image.width = wide, strip.image.height = rows;
    strip.image.pixels.resize(size_t(wide) * size_t(rows));
    int packed = 0;
    if (place + sizeof(packed) <= bytes.size()) std::memcpy(&packed, &bytes[place], sizeof(packed));
    place += sizeof(packed);
    const int wanted = int(strip.image.pixels.size() * sizeof(Color32));
    const bool isThere = packed > 0 && size_t(packed) <= bytes.size() - std::min(place, bytes.size());
    if (!isThere || LZ4_decompress_safe(&bytes[place], reinterpret_cast<char*>(strip.image.pixels.data()), packed,
                                        wanted) != wanted)
        throw std::runtime_error("The picture is broken");
    place += size_t(packed);
    top += rows;
    if (top == high) ++size, top = 0;
    return &strip;
}
