#include "engine/sound/limiter.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Most = 0.84f;                         // of a sample: between two of them the curve swings higher
constexpr float Down = 1 / 24.0f, Up = 1 / 19200.0f;  // share of the way in one frame: half a ms, 0.4 s

// Only what comes too suddenly is bent round.
float Bend(float sample) {
    constexpr float Rest = 1 - Most;
    float size = std::abs(sample);
    return size <= Most ? sample : std::copysign(Most + Rest * std::tanh((size - Most) / Rest), sample);
}

}  // namespace

void Limiter::Apply(std::span<float> stereo) {
    float loudest = 0;
    for (float sample : stereo) loudest = std::max(loudest, std::abs(sample));
    float wanted = std::min(1.0f, Most / std::max(loudest, 1e-6f));
    for (size_t i = 0; i < stereo.size(); i++) {
        if (i % 2 == 0) gain += (wanted - gain) * (wanted < gain ? Down : Up);
        stereo[i] = Bend(stereo[i] * gain);
    }
}
