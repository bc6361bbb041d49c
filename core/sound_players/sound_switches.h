#pragma once
#include "engine/data/preferences.h"

// What the player wants to hear, as the device remembers it. Music follows the sounds until
// it has been switched by itself.
namespace SoundSwitches {

inline constexpr const char *SoundKey = "_usingSound", *MusicKey = "_usingMusic";

inline bool IsSoundOn() { return Preferences::Device().GetInt(SoundKey, 1) == 1; }
inline bool IsMusicOn() { return Preferences::Device().GetInt(MusicKey, IsSoundOn()) == 1; }

}  // namespace SoundSwitches
