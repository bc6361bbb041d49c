#include "tools/synth/mastering.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/state_filter.h"

namespace {

constexpr float Ceiling = 0.94f, Knee = 0.6f;

float Bend(float sample) {
    float size = std::abs(sample);
    if (size <= Knee) return sample;
    return std::copysign(Knee + (Ceiling - Knee) * std::tanh((size - Knee) / (Ceiling - Knee)), sample);
}

}  // namespace

float Loudness(const Stereo& sound, bool isLoop) {
    StateFilter left, right;
    left.Set(180, 0.7f, SampleRate);
    right.Set(180, 0.7f, SampleRate);
    size_t window = isLoop ? sound.Frames() : SampleRate / 10;
    double sum = 0, loudest = 0;
    for (size_t i = 0; i < sound.Frames(); i++) {
        float l = left.HighPass(sound.left[i]), r = right.HighPass(sound.right[i]);
        sum += l * l + r * r;
        if ((i + 1) % window == 0 || i + 1 == sound.Frames()) {
            loudest = std::max(loudest, sum);
            sum = 0;
        }
    }
    return float(10 * std::log10(loudest / 2 / double(window) + 1e-12));
}

void Master(Stereo& sound, float loudness, bool isLoop) {
    // Bending takes some loudness away; a second pass gives it back.
    for (int pass = 0; pass < 2; pass++) {
        float gain = std::pow(10.0f, (loudness - Loudness(sound, isLoop)) / 20);
        for (auto* channel : {&sound.left, &sound.right})
            for (float& sample : *channel) sample = Bend(sample * gain);
    }
}

void Trim(Stereo& sound) {
    size_t end = sound.Frames();
    while (end > 1 && std::abs(sound.left[end - 1]) < 3e-4f && std::abs(sound.right[end - 1]) < 3e-4f) end--;
    sound.left.resize(end);
    sound.right.resize(end);
    // Whatever still sounds there goes out within a moment.
    size_t fade = std::min<size_t>(end, SampleRate / 100);
    for (size_t i = 0; i < fade; i++) {
        sound.left[end - 1 - i] *= float(i) / float(fade);
        sound.right[end - 1 - i] *= float(i) / float(fade);
    }
}
