/*
 * Halves pictures and moves them between PNG data and memory, with four bytes to a pixel. Both
 * readers only open their source and leave size check and decoding to ReadPixels. A picture that
 * can't be read gives an empty result, while a failed save throws.
 */
#include "engine/draw/image.h"

#include <png.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

Image Image::Halved() const {
    // A side of 1 stays 1, and the min below then reads the same pixel twice. Of an odd side the
    // last row or column is left out: 5 becomes 2.
    Image half(std::max(1, width / 2), std::max(1, height / 2));
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            int r = 0, g = 0, b = 0, a = 0, weights = 0;
            for (int part = 0; part < 4; ++part) {
                Color32 c = At(std::min(2 * x + part % 2, width - 1), std::min(2 * y + part / 2, height - 1));
                // Opaque pixels weigh 65281 and clear ones 1, so one opaque red among three clear
                // black ones stays 255 red, with alpha 64. Four clear ones give their plain mean.
                const int weight = 256 * c.a + 1;  // what is clear has a colour, too: see tools/atlas
                r += c.r * weight, g += c.g * weight, b += c.b * weight, a += c.a, weights += weight;
            }
            const auto mean = [&](int sum) { return uint8_t((sum + weights / 2) / weights); };
            half.At(x, y) = {mean(r), mean(g), mean(b), uint8_t((a + 2) / 4)};
        }
    return half;
}

namespace {

// For each side, which bounds the pixels at 256 MiB.
constexpr unsigned largestSide = 8192;

// After the header has been read, wherever it came from.
std::optional<Image> ReadPixels(png_image& png) {
    // A few bytes may claim to be a picture that fills the memory.
    if (png.width > largestSide || png.height > largestSide) {
        // Finishing the read would release the reader's state; leaving before that has to do it
        // here.
        png_image_free(&png);
        return std::nullopt;
    }
    png.format = PNG_FORMAT_RGBA;
    Image image(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return std::nullopt;
    return image;
}

}  // namespace

std::optional<Image> Image::LoadPng(const std::string& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    return png_image_begin_read_from_file(&png, file.c_str()) ? ReadPixels(png) : std::nullopt;
}

std::optional<Image> Image::ReadPng(std::string_view bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    return png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()) ? ReadPixels(png) : std::nullopt;
}

void Image::SavePng(const std::string& file) const {
    const auto folder = std::filesystem::path(file).parent_path();
    // A bare file name has no folder to make.
    if (!folder.empty()) std::filesystem::create_directories(folder);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.format = PNG_FORMAT_RGBA;
    if (!png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr))
        throw std::runtime_error("Can't write " + file);
}
