#pragma once
#include <span>

// Turns everything down for a moment when too much sounds at once. Pressed into what a
// loudspeaker can give, it would be distorted.
class Limiter {
public:
    // Of stereo sound with 48000 frames a second.
    void Apply(std::span<float> stereo);

private:
    float gain = 1;
};
