/*
 * Turns a single 64-bit state into every kind of draw. A draw first looks at the script: while it
 * holds entries, TakeScripted hands out the front one and the state stands still. Otherwise Bits
 * moves the state on and the caller scales the result to its range. Adding, removing or reordering
 * draws therefore shifts everything that follows under the same seed.
 */
#include "engine/math/random.h"

#include <algorithm>
#include <random>
#include <stdexcept>
#include <string>

#include "engine/math/angle.h"

RandomSource::RandomSource() {
    std::random_device device;
    Seed(uint64_t(device()) << 32 | device());
}

void RandomSource::BeginSeries() {
    // Going back to the origin first wipes out how much was drawn. One step from there becomes the
    // next origin, so repeated calls walk along a fixed chain of seeds.
    state = origin;
    Seed(Bits());
}

// SplitMix64: small, fast, and good from the first draw of any seed on.
uint64_t RandomSource::Bits() {
    uint64_t z = state += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
}

int RandomSource::Range(int a, int b) {
    // Widened to 64 bits, since the distance between two ints may not fit into an int.
    int64_t count = std::abs(int64_t(b) - a);
    // Takes neither a draw nor a scripted result.
    if (count == 0) return a;
    if (!script.empty()) return int(b > a ? TakeScripted(a, b - 1.) : TakeScripted(b + 1., a));
    // Scales 32 random bits to 0 up to count - 1 without a division: with a count of 6, the half
    // 0x80000000 gives 3.
    int64_t step = int64_t((Bits() >> 32) * uint64_t(count) >> 32);
    return int(b > a ? a + step : a - step);
}

float RandomSource::Range(float a, float b) {
    if (!script.empty()) return float(TakeScripted(std::min(a, b), std::max(a, b)));
    // The 24 bits that remain fit a float exactly, and dividing by their largest value lets the
    // share reach 1.
    constexpr int steps = (1 << 24) - 1;
    return std::lerp(a, b, float(Bits() >> 40) / steps);
}

Vec2 RandomSource::InsideUnitCircle() {
    float direction = ToRadians(Range(0.f, 360.f));
    // Area grows with the square of the radius, so a share of 0.25 must give 0.5. Without the root
    // the points would crowd in the middle.
    float radius = std::sqrt(Value());
    return {std::cos(direction) * radius, std::sin(direction) * radius};
}

size_t RandomSource::Weighted(const std::vector<float>& weights) {
    float total = 0;
    for (float weight : weights) total += std::max(weight, 0.f);
    if (total <= 0) return size_t(Range(0, int(weights.size())));
    float left = Range(0.f, total);
    size_t chosen = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] <= 0) continue;
        // Remembered in case rounding keeps `left` above 0 to the end. Weights 1, 0, 3 with 2
        // drawn give index 2.
        chosen = i;
        if ((left -= weights[i]) <= 0) break;
    }
    return chosen;
}

int RandomSource::Next(int min, int max) {
    if (min > max) throw std::invalid_argument("RandomSource::Next: the lower end lies above the upper one");
    return Range(min, max);
}

double RandomSource::NextDouble() {
    if (!script.empty()) return TakeScripted(0, std::nextafter(1., 0.));
    // 53 bits are what a double holds exactly, so the largest result is 1 - 2^-53.
    return double(Bits() >> 11) * 0x1p-53;
}

// The script must not be empty. The entry is removed before the check, so one that throws is used
// up too.
double RandomSource::TakeScripted(double low, double high) {
    double result = script.front();
    script.erase(script.begin());
    if (result < low || result > high)
        throw std::logic_error("Scripted draw " + std::to_string(result) + " lies outside " + std::to_string(low) +
                               " to " + std::to_string(high));
    return result;
}

RandomSource& Random::Shared() {
    static RandomSource shared;
    return shared;
}

RandomSource& Random::ForTheEye() {
    static RandomSource source(1);
    return source;
}
