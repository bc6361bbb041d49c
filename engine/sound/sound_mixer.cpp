#include "engine/sound/sound_mixer.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/playing_sound.h"

namespace {

// Too many explosions at once are pressed together softly, not clipped.
float Press(float sample) {
    constexpr float Free = 0.8f, Rest = 1 - Free;
    float size = std::abs(sample);
    return size <= Free ? sample : std::copysign(Free + Rest * std::tanh((size - Free) / Rest), sample);
}

}  // namespace

SoundMixer::SoundMixer() = default;
SoundMixer::~SoundMixer() = default;

void SoundMixer::Mix(std::span<float> stereo) {
    std::fill(stereo.begin(), stereo.end(), 0.0f);
    {
        std::lock_guard lock(mutex);
        for (auto& sound : sounds) sound->MixInto(stereo, Rate);
        RemoveSilent();
    }
    for (float& sample : stereo) sample = Press(sample);
}

void SoundMixer::Skip(double seconds) {
    std::lock_guard lock(mutex);
    for (auto& sound : sounds) sound->Skip(seconds);
    RemoveSilent();
}

void SoundMixer::RemoveSilent() {
    std::erase_if(sounds, [](auto& sound) { return !sound->IsHeard(); });
}
