#include "core/sound_players/music_player.h"

void MusicPlayer::Play(std::shared_ptr<const SoundClip> clip, float newLoudness) {
    loudness = newLoudness;
    Begin(std::move(clip), Volume());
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

void MusicPlayer::Begin(std::shared_ptr<const SoundClip> clip, float volume) {
    Current().SetClip(std::move(clip));
    Current().SetVolume(volume);
    Current().SetLooping(true);
    Current().Play();
}
