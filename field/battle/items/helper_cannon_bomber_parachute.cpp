#include "field/battle/items/helper_cannon_bomber_parachute.h"

#include "engine/math/random.h"
#include "field/castle/castle_manager.h"

void HelperCannonBomberParachute::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    ShootWithOwner();
}

void HelperCannonBomberParachute::Shoot() {
    constexpr float force = 18, farUp = 50, openingHeight = 17, spread = 0.3f;
    auto castle = Opponent();
    if (!IsArmed() || !castle) return;
    SpendShot();
    const Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
    const float middle = (x.x + x.y) / 2, width = x.y - x.x;
    const Vec2 above(middle, castle->Place().Position().y + y.y + farUp);
    const float aside = Random::Range(-spread * width, spread * width);
    Fire((above - Place().Position().XY()).Normalized(), force, playingSide,
         Vec3(middle + aside, y.x + 0.9f * (y.y - y.x) + openingHeight));
}
