#include "field/battle/items/helper_cannon.h"

#include <algorithm>

#include "engine/math/random.h"
#include "field/castle/castle_manager.h"

void HelperCannon::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    ShootWithOwner();
}

// At any height, but nobody pays for balls that pass over the roof.
void HelperCannon::Shoot() {
    constexpr float force = 20;
    constexpr int highest = 9;
    auto castle = Opponent();
    if (!IsArmed() || !castle) return;
    SpendShot();
    const Vec2 foot = castle->Place().Position().XY();
    const int roof = std::clamp(int(castle->GetMinMaxY().y - foot.y), 1, highest);
    const Vec2 target = foot + Vec2(0, float(Random::Range(1, roof + 1)));
    Fire((target - Place().Position().XY()).Normalized(), force, playingSide);
}
