#pragma once
#include "core/persistent_singleton.h"
#include "core/sound_players/sound_board.h"
#include "core/sound_players/sound_switches.h"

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

    Voice& VoiceAt(int index) { return board[index]; }

protected:
    explicit SoundControllerBase(int voices) : board(voices) {}
    void OnSingletonInit() override { soundEnabled = SoundSwitches::IsSoundOn(); }

    SoundBoard board;
};

// The sounds of one player, from content/sound/players.
std::vector<SoundEffect> ReadSoundEffects(const std::string& player);
