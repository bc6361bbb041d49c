#pragma once
#include <memory>
#include <span>

#include "engine/sound/sound_clip.h"
#include "engine/sound/state_filter.h"

// Takes away what lies above (low-pass) or below (high-pass) its cutoff.
struct SoundFilter {
    bool isEnabled = false;
    float cutoff = 5000;  // Hz

    friend bool operator==(SoundFilter, SoundFilter) = default;
};

// What a voice plays, as the mixer knows it. Only to be touched under the mixer's lock.
class PlayingSound {
public:
    std::shared_ptr<const SoundClip> clip;
    float volume = 1, pitch = 1;
    bool isLooping = false;
    bool isResting = false;  // stands still where it is, unheard
    SoundFilter lowPass, highPass;
    double place = 0;  // in frames of the clip; in silence, where it will begin

    bool IsPlaying() const { return isPlaying; }
    // A stopped sound is still heard for a moment: cut off at once it would crack.
    bool IsHeard() const { return isPlaying || heardVolume > 0; }

    void Start();
    void Stop();
    // At once, as if it had never played.
    void Silence();
    void Fade(float target, float seconds, bool stopsThen);
    void EndFade();

    // Adds its next stretch to what the others play; two numbers for each frame.
    void MixInto(std::span<float> stereo, int rate);
    // The same time passes, but nobody listens.
    void Skip(double seconds);

private:
    struct FadeState {
        float from = 0, to = 0;
        double seconds = 0, passed = 0;
        bool isRunning = false, stopsThen = false;
    };

    void AdvanceFade(double seconds);
    void GoOn(double frames);
    void Advance(double frames);
    SoundClip::Frame Between(double at) const;
    SoundClip::Frame FrameAt(int64_t frame) const;

    FadeState fade;
    bool isPlaying = false;
    float heardVolume = 0;  // at the end of the last stretch
    StateFilter lowPasses[2], highPasses[2];
};
