#pragma once
#include <cstdint>

// Chance that is the same in every build: a recipe always renders to the same file.
class Random {
public:
    explicit Random(uint32_t seed) : state(seed * 2654435761u + 1) {}

    // Evenly from -1 to 1.
    float Signed() {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return float(int32_t(state)) / 2147483648.0f;
    }
    float Between(float low, float high) { return low + (high - low) * (Signed() + 1) / 2; }

private:
    uint32_t state;
};
