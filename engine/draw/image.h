#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

// Pixels in memory, row by row from the top.
struct Image {
    int width = 0, height = 0;
    std::vector<Color32> pixels;

    Image() = default;
    Image(int width, int height, Color32 fill = {0, 0, 0, 0})
        : width(width), height(height), pixels(size_t(width) * size_t(height), fill) {}

    Color32& At(int x, int y) { return pixels[size_t(y) * size_t(width) + size_t(x)]; }
    Color32 At(int x, int y) const { return pixels[size_t(y) * size_t(width) + size_t(x)]; }

    // Half as wide and high. Colours count by their opacity, so that edges don't darken.
    Image Halved() const;

    // None when the file is missing or no picture.
    static std::optional<Image> LoadPng(const std::string& file);
    // The same from the file's bytes: what was downloaded.
    static std::optional<Image> ReadPng(std::string_view bytes);
    void SavePng(const std::string& file) const;
};
