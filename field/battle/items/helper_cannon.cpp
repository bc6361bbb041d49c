#include "field/battle/items/helper_cannon.h"

#include "engine/math/random.h"
#include "field/castle/castle_manager.h"
#include "player/catalogue/projectile_data.h"

void HelperCannon::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    ShootWithOwner();
}

void HelperCannon::Shoot() {
    constexpr float force = 20;
    auto castle = Opponent();
    if (!IsArmed() || !castle) return;
    SpendShot();
    const Vec2 target = castle->Place().Position().XY() + Vec2(0, float(Random::Range(1, 10)));
    Fire((target - Place().Position().XY()).Normalized(), force, playingSide);
}
