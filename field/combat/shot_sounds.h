#pragma once

struct ProjectileData;

// What shots sound like. Their records say it.
namespace ShotSounds {

void PlayShot(const ProjectileData& data);    // once, when a unit fires
void PlayLaunch(const ProjectileData& data);  // of each projectile
void PlayEnd(const ProjectileData& data);

}  // namespace ShotSounds
