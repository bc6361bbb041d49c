#include "field/combat/shot_sounds.h"

#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "player/catalogue/projectile_data.h"

namespace {

constexpr SoundOptions usual, onAnyNote{.randomPitchFixedValues = true};

void Play(const ProjectileData::Sound& sound, const SoundOptions& options) {
    if (auto* special = std::get_if<SoundTypeSecondary>(&sound))
        SoundControllerSecondary::Play(*special, options);
    else
        SoundController::Play(std::get<SoundType>(sound), options);
}

// The usual way, or on another note each time.
const SoundOptions& PitchOf(const ProjectileData& data) { return data.sounds.isMelody ? onAnyNote : usual; }

}  // namespace

void ShotSounds::PlayShot(const ProjectileData& data) {
    if (data.sounds.shot.empty()) SoundController::Play(SoundType::BigMissileShoot);
    for (const auto& sound : data.sounds.shot) Play(sound, PitchOf(data));
}

void ShotSounds::PlayLaunch(const ProjectileData& data) {
    for (const auto& sound : data.sounds.launch) Play(sound, onAnyNote);
}

void ShotSounds::PlayEnd(const ProjectileData& data) {
    static const std::vector<ProjectileData::Sound> blast{SoundType::DestroySpell};
    for (const auto& sound : data.sounds.end.empty() ? blast : data.sounds.end)
        Play(sound, sound == blast.front() ? SoundOptions{.randomPitch = true} : PitchOf(data));
}
