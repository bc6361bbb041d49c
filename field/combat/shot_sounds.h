#pragma once
#include <string_view>

// What shots sound like, by the name of their projectile.
namespace ShotSounds {

void PlayShot(std::string_view projectile);    // once, when a unit fires
void PlayLaunch(std::string_view projectile);  // of each projectile
void PlayEnd(std::string_view projectile);

}  // namespace ShotSounds
