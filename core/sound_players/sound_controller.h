#pragma once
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
constexpr SoundType LastNamed(SoundType) { return SoundType::QuestNewDayWeek; }

// The sounds of menus, rewards and battles, and the game's music.
class SoundController : public SoundControllerBase<SoundController, SoundType> {
public:
    using SoundType = ::SoundType;

    SoundController() : SoundControllerBase(30) {}

    std::shared_ptr<const SoundClip> winJingle, loseJingle, magicLoop;

    // The menu has track 0 of the music, battles have the others: another one than last time. All begin with any of
    // their sections, so that nobody hears the same first bars all day.
    void PlayBattleMusic();
    void ChangeToMenuMusic(float seconds = 1.5f);

    int PlayLaserShootingEffect() { return PlaySoundEffect(SoundType::LaserShooting); }

protected:
    void OnSingletonInit() override;

private:
    double AnySection(const std::shared_ptr<const SoundClip>& piece);

    Variety battlePieces, sections;
};
