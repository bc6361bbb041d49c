/*
 * Turns a layer's name into its number, which is its place in a table that follows the enum's
 * order.
 */
#include "engine/physics/layers.h"

#include <algorithm>

namespace {

constexpr std::string_view names[] = {
    "Default",   "PlayerCastle", "EnemyCastle",    "Player",           "Enemy",  "Projectile", "ProjectileDestroy",
    "PowerUp",   "Shield",       "Portal",         "GooSplat",         "Debris", "Props",      "Ground",
    "TapMarker", "Background",   "Ignore Raycast", "CastleUpgradeData"};
static_assert(std::size(names) == Layers::CastleUpgradeData + 1);

}  // namespace

int Layers::Index(std::string_view name) {
    // Its number lies far beyond the end of the table, so its place can't give it.
    if (name == "Capture") return Capture;
    auto found = std::find(std::begin(names), std::end(names), name);
    return found == std::end(names) ? -1 : int(found - std::begin(names));
}
