#pragma once
#include <array>
#include <memory>

#include "engine/object/routine.h"
#include "engine/sound/voice.h"

enum class MusicFilter { None, LowPass, HighPass, Both };

// One piece of music at a time, for ever, and soft changes from one to the next. While the
// music is off the piece goes on unheard.
class MusicPlayer {
public:
    explicit MusicPlayer(float volume) : fullVolume(volume) {}

    // The loudness is the piece's own, a share of the full volume. It may begin at any second.
    void Play(std::shared_ptr<const SoundClip> clip, float loudness, double from = 0);
    void ChangeTo(std::shared_ptr<const SoundClip> clip, float seconds, float loudness, double from = 0);
    void Stop() { Current().Stop(); }
    void Switch(bool isOn);

    // They hold for all pieces, whatever plays.
    void SetLowPass(SoundFilter filter);
    void SetHighPass(SoundFilter filter);
    // Closes or opens one of them within a second.
    Routine Sweep(bool isClosing, MusicFilter filter);

    Voice& Current() { return voices[current]; }

private:
    void Begin(std::shared_ptr<const SoundClip> clip, float volume, double from = 0);
    float Volume() const { return isOn ? fullVolume * loudness : 0; }

    std::array<Voice, 2> voices;
    size_t current = 0;
    float fullVolume, loudness = 1;
    bool isOn = true;
};
