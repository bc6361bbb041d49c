#pragma once
#include <string>

#include "engine/math/vector.h"

// What codes bring: a currency ("Coin", "Wood", "Gems", "WildCard") or anything that the shop
// sells, by its product id. Its pieces fly from the given place.
namespace CodeProducts {

// Whatever the game doesn't know is passed over.
void Grant(const std::string& product, int amount, Vec3 from);

}  // namespace CodeProducts
