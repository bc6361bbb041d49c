/*
 * Sums the playing sounds into stereo stretches, under one mutex that the voices share. Time moves
 * on either by Mix, when a device asks for samples, or by Skip, when none does; a recording makes
 * Skip mix as well, so that the file gets every frame.
 */
#include "engine/sound/sound_mixer.h"

#include <algorithm>
#include <array>

#include "engine/sound/playing_sound.h"
#include "engine/sound/wav_writer.h"

SoundMixer::SoundMixer() = default;
SoundMixer::~SoundMixer() = default;

void SoundMixer::Mix(std::span<float> stereo) {
    std::lock_guard lock(mutex);
    MixNext(stereo);
}

void SoundMixer::Rest(bool newIsResting) {
    std::lock_guard lock(mutex);
    isResting = newIsResting;
}

void SoundMixer::Skip(double seconds) {
    std::lock_guard lock(mutex);
    if (recording) {
        std::array<float, 2 * Rate / 100> stretch;
        constexpr double Frames = stretch.size() / 2;
        // Calls MixNext, since Mix would lock the mutex a second time. A step of 1/60 s brings 800
        // frames: one stretch of 480 is mixed and 320 wait for the next call.
        for (unrecorded += seconds * Rate; unrecorded >= Frames; unrecorded -= Frames) MixNext(stretch);
        return;
    }
    if (isResting) return;
    for (auto& sound : sounds) sound->Skip(seconds);
    RemoveSilent();
}

void SoundMixer::Record(const std::string& path) {
    std::lock_guard lock(mutex);
    recording = std::make_unique<WavWriter>(path, Rate);
}

void SoundMixer::StopRecording() {
    std::lock_guard lock(mutex);
    recording = nullptr;
}

void SoundMixer::MixNext(std::span<float> stereo) {
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    if (!isResting || level > 0) {
        for (auto& sound : sounds) sound->MixInto(stereo, Rate);
        RemoveSilent();
        LeadTo(isResting ? 0 : 1, stereo);
    }
    limiter.Apply(stereo);
    if (recording) recording->Write(stereo);
}

// Cut off at once, all that plays would crack.
void SoundMixer::LeadTo(float newLevel, std::span<float> stereo) {
    if (level == newLevel && level == 1) return;
    const float change = (newLevel - level) / float(stereo.size());
    for (float& sample : stereo) sample *= level += change;
    // Set exactly, as the added steps may miss it by a rounding error and the tests for 0 and 1
    // would fail.
    level = newLevel;
}

void SoundMixer::RemoveSilent() {
    std::erase_if(sounds, [](auto& sound) { return !sound->IsHeard(); });
}
