#include "field/battle/items/helper_goo_shooter.h"

#include "engine/math/random.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/combat/shots_in_air.h"

void HelperGooShooter::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    ShootWithOwner();
}

void HelperGooShooter::Shoot() { Start(ShootRoutine()); }

Routine HelperGooShooter::ShootRoutine() {
    constexpr float force = 16;
    if (!IsArmed() || !Opponent()) co_return;
    ShotsInAir::Ticket ticket;  // the shooter may fall before it has fired
    co_await Seconds(0.5f);
    auto castle = Opponent();
    if (!castle) co_return;
    SpendShot();
    const float height = castle->castleMaker->GetWorldHeight() * Random::Range(0.4f, 0.9f);
    const Vec2 target = castle->Place().Position().XY() + Vec2(0, height);
    Fire((target - Place().Position().XY()).Normalized(), force, playingSide);
}
