#pragma once
#include "engine/base/known.h"

// All that the files of content/config/ call by name or number.
namespace Known {

inline constexpr Kind Text{"no text is called"}, Language{"no language is called"}, Sound{"no sound is called"},
    Style{"no style is called"}, Reminder{"no icon of reminders is called"};
inline constexpr Kind Unit{"no unit is called"}, UnitNumber{"no unit has the number"},
    Projectile{"no projectile is called"}, Shape{"no shape is called"}, Wheel{"no wheel is called"},
    CastleItem{"no castle item is called"};
inline constexpr Kind Arena{"no arena has the number"}, Face{"no face is called"};
inline constexpr Kind EffectPart{"no part of effects is called"};
inline constexpr Kind Product{"no product is called"}, ShopItem{"no item of the shop is called"},
    Event{"no event is called"};

}  // namespace Known
