#include "tools/synth/layer.h"

#include <algorithm>

namespace {

// Falls by 60 dB in the given time.
float Fall(float seconds, float time) { return std::exp(-6.9078f * seconds / time); }

}  // namespace

float Envelope::LevelAt(float seconds, float gate) const {
    auto held = [&](float t) {
        if (t < attack) return t / attack;
        t -= attack + hold;
        return t < 0 ? 1 : sustain + (1 - sustain) * Fall(t, decay);
    };
    float level = held(std::min(seconds, gate));
    if (seconds > gate) level *= Fall(seconds - gate, release);
    // The last hundredth of a second goes down to true silence.
    return level * std::clamp((End(gate) - seconds) / 0.01f, 0.0f, 1.0f);
}

float Envelope::End(float gate) const {
    float released = gate + release;
    return sustain > 0 ? released : std::min(released, attack + hold + decay);
}
