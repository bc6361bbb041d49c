#include "field/combat/shot_sounds.h"

#include <map>
#include <vector>

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"

namespace {

using Special = SoundTypeSecondary;
constexpr SoundOptions varied{.randomPitchFixedValues = true};

void Play(SoundType sound, const SoundOptions& options = {}) {
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(sound, options);
}
void Play(Special sound, const SoundOptions& options = {}) {
    if (auto sounds = SoundControllerSecondary::Instance()) sounds->PlaySoundEffect(sound, options);
}

template <class Sound>
using Table = std::map<std::string_view, Sound>;

}  // namespace

void ShotSounds::PlayShot(std::string_view projectile) {
    static const Table<SoundType> usual{
        {"Sniper Ball", SoundType::ImpulseSpell},   {"Napalm", SoundType::NapalmRocketFire},
        {"Infection", SoundType::NapalmRocketFire}, {"Poison Ball", SoundType::PoisonFire},
        {"Breacher", SoundType::ElectricShot},      {"Barrager Ball", SoundType::SwooshBarrage},
    };
    static const Table<Special> special{
        {"Crow", Special::crowSound},
        {"Pyro", Special::fireBall},
        {"Bard", Special::guitarChord},
        {"Pirate", Special::pirateBottleThrow},
    };
    if (auto found = special.find(projectile); found != special.end())
        return Play(found->second, projectile == "Bard" ? varied : SoundOptions{});
    auto found = usual.find(projectile);
    Play(found == usual.end() ? SoundType::BigMissileShoot : found->second);
}

void ShotSounds::PlayLaunch(std::string_view projectile) {
    static const Table<SoundType> sounds{
        {"Cannonball", SoundType::CannonBallShot}, {"BurrowerProjectile", SoundType::CannonBallShot},
        {"ScoutBall", SoundType::FireWhoosh},      {"Boomerang", SoundType::FireWhoosh},
        {"Vampire", SoundType::FireWhoosh},        {"Vulcany", SoundType::FireWhoosh},
    };
    if (auto found = sounds.find(projectile); found != sounds.end()) Play(found->second, varied);
}

void ShotSounds::PlayEnd(std::string_view projectile) {
    static const Table<std::vector<Special>> special{
        {"Poison Ball", {Special::explosionGoo}}, {"Crow", {Special::explosionMuffled, Special::crowSound}},
        {"Bard", {Special::musicalHit}},          {"PoisonIvy", {Special::plantExplosion}},
        {"Cockroach", {Special::explodeRocket}},  {"Pirate", {Special::pirateBottleHit}},
    };
    if (auto found = special.find(projectile); found != special.end()) {
        for (Special sound : found->second) Play(sound, projectile == "Bard" ? varied : SoundOptions{});
        return;
    }
    if (projectile.starts_with("Fairy")) Play(Special::pirateBottleHit);
    Play(SoundType::DestroySpell, {.randomPitch = true});
}
