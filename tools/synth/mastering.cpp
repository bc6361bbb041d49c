/*
 * Brings a sound to a wanted loudness and cuts silence off its ends. Loudness is measured without
 * the lows that small speakers lose, though the sound itself keeps them. Master turns the measured
 * difference into a gain and bends the peaks that this pushes too high.
 */
#include "tools/synth/mastering.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/state_filter.h"

namespace {

constexpr float Ceiling = 0.94f, Knee = 0.6f;
constexpr float Lowest = 70;  // Hz that a good loudspeaker of a computer gives

float Bend(float sample) {
    float size = std::abs(sample);
    if (size <= Knee) return sample;
    // Starts at the knee with the same slope, so there is no corner, and nears the ceiling without
    // passing it: 0.94 becomes about 0.86.
    return std::copysign(Knee + (Ceiling - Knee) * std::tanh((size - Knee) / (Ceiling - Knee)), sample);
}

}  // namespace

float Loudness(const Stereo& sound, bool isLoop) {
    StateFilter left, right;
    left.Set(Lowest, 0.7f, SampleRate);
    right.Set(Lowest, 0.7f, SampleRate);
    // A loop counts as a whole, any other sound by its loudest tenth of a second, so a long tail
    // doesn't make it seem soft.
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
    // The sum holds both channels, hence the half. The tiny addend makes silence -120 dB instead
    // of minus infinity.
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
    auto level = [&](size_t frame) { return std::max(std::abs(sound.left[frame]), std::abs(sound.right[frame])); };
    float loudest = 0;
    for (size_t i = 0; i < sound.Frames(); i++) loudest = std::max(loudest, level(i));
    // The end is cut at a fixed level, the beginning at a hundredth of the loudest sample. At
    // least one frame of a sound that has any is kept.
    size_t begin = 0, end = sound.Frames();
    while (end > 1 && level(end - 1) < 3e-4f) end--;
    while (begin + 1 < end && level(begin) < 0.01f * loudest) begin++;

    // What already sounds there comes in within a moment, and what still sounds goes out.
    size_t in = SampleRate / 1000, out = SampleRate / 100;
    for (auto* channel : {&sound.left, &sound.right}) {
        *channel = {channel->begin() + long(begin), channel->begin() + long(end)};
        // A sound that wasn't cut at its beginning keeps its attack unfaded.
        size_t size = channel->size();
        if (begin > 0)
            for (size_t i = 0; i < std::min(in, size); i++) (*channel)[i] *= float(i) / float(in);
        for (size_t i = 0; i < std::min(out, size); i++) (*channel)[size - 1 - i] *= float(i) / float(out);
    }
}
