#pragma once
#include "core/sound_players/music_player.h"
#include "core/sound_players/sound_controller_base.h"

// An electric shot and a guitar chord are the same sound.
enum class SoundType {
    // clang-format off
    Shoot, Victory, Fail, Click, Upgrade, OpponentFound, GiftOpen, DealDamage, Woosh, Pop1, Pop2, Grunt, CannonShot,
    BoxBreak, ImpulseSpell, HealSpell, DestroySpell, CubeDeath, SawHit, ChestReward, Achivement, Construction,
    UnitSpawn, WindWhistle, LaserFire, BigMissileShoot, CannonBallShot, NapalmRocketFire, SplatSound, PoisonFire,
    FireWhoosh, GuitarChord, ElectricShot = 31, ElectricExplosion, SwooshBarrage, Heal, PurchaseChimes,
    LightningStrike, ChatMessage,
    NewUnlock = 70, RankUp,
    PopOut = 101, Ascend, PopIn, TrophyClaim, RankClaim, ArenaClaim, PopPositiveOne, PopPositiveTwo, PopPositiveThree,
    MilestoneUnlock = 111, WLB_RewardsPanel,
    TheForgeNormalUpgrade = 120, TheForgeRewardUpgrade, ChestOpening, ChestFall, FlameOut, FlameSpawn,
    PoisonIvyDestroy, LaserShooting, CrowdCheer, Fireworks, CastlePartDemolish,
    QuestClaim = 140, BuildHit, PirateBottle, GroundPowerUpPortalShow,
    QuestNewDayWeek = 145
    // clang-format on
};

// The sounds of menus, rewards and battles, and the music.
class SoundController : public SoundControllerBase<SoundController, SoundType> {
public:
    using SoundType = ::SoundType;

    SoundController() : SoundControllerBase(30) {}

    std::shared_ptr<const SoundClip> winJingle, loseJingle, magicLoop;

    // The menu has track 0, battles have the others.
    int MusicCount() const { return int(playlist.size()); }
    std::shared_ptr<const SoundClip> Music(int track) const { return playlist.at(size_t(track)); }
    void PlayMusic(int track = 0, float volumeFactor = 1) { music.Play(Music(track), volumeFactor); }
    // Another piece than last time, and from any of its sections on.
    void PlayBattleMusic();
    void StopMusic() { music.Stop(); }
    void GradualMusicTransition(std::shared_ptr<const SoundClip> newClip, float fadeDuration = 1.5f,
                                float volumeFactor = 1) {
        music.ChangeTo(std::move(newClip), fadeDuration, volumeFactor);
    }
    void ToggleMusic(bool toggle) { music.Switch(toggle); }

    // The music sounds as if behind a wall (low-pass) or out of a small box (high-pass), or clear
    // again: the filter closes and opens within a second.
    void SwitchMusicFilter(bool activateFilter) { SwitchMusicFilter(activateFilter, musicFilter); }
    void SwitchMusicFilter(bool activateFilter, MusicFilter filter);
    MusicFilter musicFilter = MusicFilter::LowPass;

    Voice& MusicVoice() { return music.Current(); }

protected:
    void OnSingletonInit() override;

private:
    Routine Sweep(bool activateFilter, MusicFilter filter);

    MusicPlayer music{0.6f};
    std::vector<std::shared_ptr<const SoundClip>> playlist;
    Variety battlePieces, sections;
    RoutineHandle lowPassSweep, highPassSweep;
};
