#pragma once
#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/sound/sound_mixer.h"
#include "engine/sound/voice.h"

// Sounds for tests, and ears to hear them.

inline std::shared_ptr<const SoundClip> Tone(float hertz, double seconds, int rate = SoundMixer::Rate) {
    std::vector<int16_t> samples(size_t(seconds * rate));
    for (size_t i = 0; i < samples.size(); i++)
        samples[i] = int16_t(16000 * std::sin(2 * 3.14159265358979 * hertz * double(i) / rate));
    return std::make_shared<SoundClip>(std::move(samples), 1, rate);
}

// What the left ear hears in the next so many seconds, taken in stretches as a device does.
inline std::vector<float> Listen(SoundMixer& mixer, double seconds) {
    std::vector<float> heard, stretch(2 * 480);
    while (double(heard.size()) < seconds * SoundMixer::Rate) {
        mixer.Mix(stretch);
        for (size_t i = 0; i < stretch.size(); i += 2) heard.push_back(stretch[i]);
    }
    return heard;
}

inline float Loudest(const std::vector<float>& heard) {
    float loudest = 0;
    for (float sample : heard) loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

// The largest jump from one sample to the next: a crack in the sound is one.
inline float Steepest(const std::vector<float>& heard) {
    float steepest = 0;
    for (size_t i = 1; i < heard.size(); i++) steepest = std::max(steepest, std::abs(heard[i] - heard[i - 1]));
    return steepest;
}
