#include "engine/draw/jpeg.h"

#include <turbojpeg.h>

#include <memory>

namespace {

constexpr int largestSide = 8192;

}  // namespace

std::optional<Image> ReadJpeg(std::string_view bytes) {
    const std::unique_ptr<void, decltype(&tjDestroy)> reader(tjInitDecompress(), tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    const auto length = static_cast<unsigned long>(bytes.size());
    int width = 0, height = 0, sampling = 0, colours = 0;
    if (!reader || tjDecompressHeader3(reader.get(), data, length, &width, &height, &sampling, &colours) != 0 ||
        width > largestSide || height > largestSide)
        return std::nullopt;
    Image image(width, height);
    auto* pixels = reinterpret_cast<unsigned char*>(image.pixels.data());
    // A cut-off picture is still shown as far as it came.
    const bool isRead = tjDecompress2(reader.get(), data, length, pixels, width, 0, height, TJPF_RGBA, 0) == 0 ||
                        tjGetErrorCode(reader.get()) == TJERR_WARNING;
    return isRead ? std::optional(std::move(image)) : std::nullopt;
}
