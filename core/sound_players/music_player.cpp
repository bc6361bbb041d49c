#include "core/sound_players/music_player.h"

void MusicPlayer::Play(std::shared_ptr<const SoundClip> clip, float newLoudness, double from) {
    loudness = newLoudness;
    Begin(std::move(clip), Volume(), from);
}

void MusicPlayer::ChangeTo(std::shared_ptr<const SoundClip> clip, float seconds, float newLoudness) {
    Current().FadeOut(seconds);
    current = 1 - current;
    loudness = newLoudness;
    Begin(std::move(clip), 0);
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

void MusicPlayer::Begin(std::shared_ptr<const SoundClip> clip, float volume, double from) {
    Current().Stop();
    Current().SetClip(std::move(clip));
    Current().SetPosition(from);
    Current().SetVolume(volume);
    Current().SetLooping(true);
    Current().Play();
}
