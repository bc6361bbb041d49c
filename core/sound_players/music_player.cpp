#include "core/sound_players/music_player.h"

#include <cmath>

#include "engine/math/smooth_damp.h"
#include "engine/object/time.h"
#include "engine/object/waits.h"

void MusicPlayer::Play(std::shared_ptr<const SoundClip> clip, float newLoudness, double from) {
    loudness = newLoudness;
    Begin(std::move(clip), Volume(), from);
}

void MusicPlayer::ChangeTo(std::shared_ptr<const SoundClip> clip, float seconds, float newLoudness, double from) {
    Current().FadeOut(seconds);
    current = 1 - current;
    loudness = newLoudness;
    Begin(std::move(clip), 0, from);
    Current().FadeTo(Volume(), seconds);
}

void MusicPlayer::Switch(bool newIsOn) {
    isOn = newIsOn;
    Current().SetVolume(Volume());
    if (!isOn) voices[1 - current].Stop();
}

void MusicPlayer::SetLowPass(SoundFilter filter) {
    for (Voice& voice : voices) voice.SetLowPass(filter);
}

void MusicPlayer::SetHighPass(SoundFilter filter) {
    for (Voice& voice : voices) voice.SetHighPass(filter);
}

Routine MusicPlayer::Sweep(bool isClosing, MusicFilter filter) {
    const bool isLow = filter == MusicFilter::LowPass;
    const auto set = isLow ? &MusicPlayer::SetLowPass : &MusicPlayer::SetHighPass;
    const float open = isLow ? 10000 : 10, closed = isLow ? 300 : 2000;
    // It goes on from where it is: half closed, if the last change of mind was just now.
    const SoundFilter now = isLow ? Current().LowPass() : Current().HighPass();
    float cutoff = now.isEnabled ? now.cutoff : open, velocity = 0;
    const float target = isClosing ? closed : open;
    while (std::abs(target - cutoff) > 1) {
        (this->*set)({true, cutoff});
        co_await NextFrame();
        cutoff = SmoothDamp(cutoff, target, velocity, 0.3f, Time::Delta());
    }
    (this->*set)({isClosing, target});
}

void MusicPlayer::Begin(std::shared_ptr<const SoundClip> clip, float volume, double from) {
    Current().Stop();
    Current().SetClip(std::move(clip));
    Current().SetPosition(from);
    Current().SetVolume(volume);
    Current().SetLooping(true);
    Current().Play();
}
