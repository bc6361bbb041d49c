#pragma once
#include <vector>

// Finds places for rectangles on as few square sheets as it can, tallest first, each
// beside the last one on a shelf.
struct PackedPlace {
    int sheet = 0, x = 0, y = 0;
};

struct PackedSize {
    int width, height;
};

// In the order of the sizes. A rectangle larger than a sheet gets one of its own.
std::vector<PackedPlace> Pack(const std::vector<PackedSize>& sizes, int sheetSide);
