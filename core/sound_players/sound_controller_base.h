#pragma once
#include "core/persistent_singleton.h"
#include "core/sound_players/sound_board.h"
#include "core/sound_players/sound_switches.h"
#include "engine/object/task.h"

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

protected:
    explicit SoundControllerBase(int voices) : board(voices) {}
    void OnSingletonInit() override { soundEnabled = SoundSwitches::IsSoundOn(); }

    SoundBoard board;
};

// The sounds of one player, from content/sound/players.
std::vector<SoundEffect> ReadSoundEffects(const std::string& player);
