#pragma once
#include <string>

#include "engine/math/vector.h"

// Codes bring money alone: "Coin", "Wood", "Gems" or "WildCard". Its pieces fly from the given place.
namespace CodeProducts {

// Whatever the game doesn't know is passed over.
void Grant(const std::string& product, int amount, Vec3 from);

}  // namespace CodeProducts
