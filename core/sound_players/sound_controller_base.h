#pragma once
#include "core/persistent_singleton.h"
#include "core/sound_players/music_player.h"
#include "core/sound_players/sound_board.h"
#include "core/sound_players/sound_switches.h"
#include "engine/base/enum_names.h"
#include "engine/base/log.h"
#include "engine/math/random.h"
#include "engine/object/task.h"
#include "engine/object/time.h"

// The base of the game's sound players. Each lives as long as the game, has sounds of its
// own kind, and as many voices as its sounds need:
//
//     int laser = SoundController::Instance()->PlaySoundEffect(SoundType::LaserShooting);
//     ...
//     SoundController::Instance()->StopPlayingSlowly(laser);
template <class TSelf, class TSoundType>
class SoundControllerBase : public PersistentSingleton<TSelf> {
public:
    bool soundEnabled = true;

    // The voice that plays, to stop it later: -1 when nothing is heard because all are busy or
    // the same was heard just now, 0 while the sounds are off.
    int PlaySoundEffect(TSoundType soundType, const SoundOptions& options = {}) {
        return soundEnabled ? board.Play(int(soundType), options) : 0;
    }
    // The same for who never stops it. Without a player there is silence.
    static void Play(TSoundType soundType, const SoundOptions& options = {}) {
        if (auto player = TSelf::Instance()) player->PlaySoundEffect(soundType, options);
    }
    int PlayCustomClip(std::shared_ptr<const SoundClip> clip, float volume = 1, float pitch = 1) {
        return soundEnabled ? board.Play(std::move(clip), volume, pitch) : -1;
    }

    void StopPlaying(int index) { board.Stop(index); }
    void StopPlaying(TSoundType soundType) { board.StopAllOf(int(soundType)); }
    void StopPlayingSlowly(int index) { board.FadeOut(index, 0.25f); }
    void StopPlayingAll() { board.StopAll(); }

    // A switch of the settings: it also ends what is being heard.
    void ToggleSound(bool toggle) {
        soundEnabled = toggle;
        if (!toggle) board.StopAll();
    }

    // Of a kind that would else be loaded when it is first heard.
    Task<> PreloadSoundEffectAsync(TSoundType soundType) {
        board.Preload(int(soundType));
        co_return;
    }
    // One kind in each frame: none of them takes longer for it.
    Task<> PreloadAllSoundEffectsAsync() {
        for (int type : board.Types()) {
            board.Preload(type);
            co_await NextFrame();
        }
    }
    void ReleaseSoundEffect(TSoundType soundType) { board.Release(int(soundType)); }
    void ReleaseAllSoundEffects() {
        for (int type : board.Types()) board.Release(type);
    }
    bool IsSoundEffectLoaded(TSoundType soundType) const { return GetSoundEffectClip(soundType) != nullptr; }
    std::shared_ptr<const SoundClip> GetSoundEffectClip(TSoundType soundType) const {
        return board.LoadedClip(int(soundType));
    }

    Voice& VoiceAt(int index) { return board[index]; }

    void OnFrame() override {
        board.RestLoops(Time::Scale() == 0);
        if (autoNext && !playlist.empty() && !music.Current().IsPlaying()) PlayNext();
    }

    // From now on the next of a series of ever higher sounds begins low.
    void ResetSoundEffect(TSoundType soundType) { board.BeginSeriesAt(int(soundType), 0.7f); }

    // Each player may have music of its own.
    int MusicCount() const { return int(playlist.size()); }
    std::shared_ptr<const SoundClip> Music(int track) const { return playlist.at(size_t(track)); }
    void PlayMusic(int track = 0, float volumeFactor = 1) {
        if (randomMusic) track = Random::ForTheEye().Range(0, MusicCount());
        if (track < MusicCount()) music.Play(Music(track), volumeFactor);
    }
    void StopMusic() { music.Stop(); }
    void GradualMusicTransition(std::shared_ptr<const SoundClip> newClip, float fadeDuration = 1.5f,
                                float volumeFactor = 1) {
        music.ChangeTo(std::move(newClip), fadeDuration, volumeFactor);
    }
    // When the music has stopped, the next piece begins. Then nothing can be silent, not even the search for an
    // opponent.
    bool autoNext = false;
    bool randomMusic = false;  // whichever is asked for
    void ToggleMusic(bool toggle) { music.Switch(toggle); }
    Voice& MusicVoice() { return music.Current(); }

    // The music sounds as if behind a wall (low-pass) or out of a small box (high-pass), or clear again.
    MusicFilter musicFilter = MusicFilter::LowPass;
    void SwitchMusicFilter(bool activateFilter) { SwitchMusicFilter(activateFilter, musicFilter); }
    void SwitchMusicFilter(bool activateFilter, MusicFilter filter) {
        if (filter == MusicFilter::None || filter == MusicFilter::Both)
            return Log::Warning("Music Filter: None or Both is selected");
        RoutineHandle& sweep = filter == MusicFilter::LowPass ? lowPassSweep : highPassSweep;
        sweep.Stop();
        sweep = this->Start(music.Sweep(activateFilter, filter));
    }

protected:
    explicit SoundControllerBase(int voices) : board(voices) {}
    void OnSingletonInit() override {
        soundEnabled = SoundSwitches::IsSoundOn();
        ToggleMusic(SoundSwitches::IsMusicOn());
    }

    // From content/sound/players.
    void ReadSounds(const std::string& player) { board.SetEffects(ReadSoundEffects(player, NamesOf<TSoundType>())); }

    SoundBoard board;
    MusicPlayer music{0.6f};
    std::vector<std::shared_ptr<const SoundClip>> playlist;

private:
    void PlayNext() {
        PlayMusic(currentMusic);
        currentMusic = (currentMusic + 1) % MusicCount();
    }

    int currentMusic = 0;
    RoutineHandle lowPassSweep, highPassSweep;
};
