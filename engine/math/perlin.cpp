#include "engine/math/perlin.h"

#include <cmath>
#include <cstdint>
#include <numbers>

namespace {

uint32_t Hash(int64_t x, int64_t y) {
    uint64_t h = uint64_t(x) * 0x9E3779B97F4A7C15 ^ uint64_t(y) * 0xC2B2AE3D27D4EB4F;
    h = (h ^ h >> 32) * 0xD6E8FEB86659FD93;
    return uint32_t(h >> 32);
}

double Fade(double t) { return t * t * t * (t * (t * 6 - 15) + 10); }
double Mix(double a, double b, double t) { return a + (b - a) * t; }

// How high the slope that belongs to this lattice point has risen at the given distance.
double Slope(int64_t x, double distance) { return (Hash(x, 0) * 0x1p-31 - 1) * distance; }

double Slope(int64_t x, int64_t y, double right, double up) {
    constexpr double half = std::numbers::sqrt2 / 2;
    static constexpr double directions[8][2] = {{1, 0},  {half, half},   {0, 1},  {-half, half},
                                                {-1, 0}, {-half, -half}, {0, -1}, {half, -half}};
    const double* direction = directions[Hash(x, y) >> 29];
    return direction[0] * right + direction[1] * up;
}

}  // namespace

double PerlinNoise(double x) {
    double floor = std::floor(x), right = x - floor;
    auto column = int64_t(floor);
    return 0.5 + Mix(Slope(column, right), Slope(column + 1, right - 1), Fade(right));
}

double PerlinNoise(double x, double y) {
    double floorX = std::floor(x), floorY = std::floor(y);
    double right = x - floorX, up = y - floorY;
    auto column = int64_t(floorX), row = int64_t(floorY);
    double along = Fade(right);
    double below = Mix(Slope(column, row, right, up), Slope(column + 1, row, right - 1, up), along);
    double above = Mix(Slope(column, row + 1, right, up - 1), Slope(column + 1, row + 1, right - 1, up - 1), along);
    // Unit slopes reach half the square root of 2 at most.
    return 0.5 + Mix(below, above, Fade(up)) / std::numbers::sqrt2;
}
