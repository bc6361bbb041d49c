#include "field/combat/shots/goo_splat_projectile.h"

#include "field/battle/items/goo_splat_point_group.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"

void GooSplatProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    const bool isFirstTime = !destroyed;
    const Vec2 velocity = rb->Velocity().LengthSquared() > 0.0001f ? rb->Velocity() : lastVelocity;
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    if (!hasHitcastle || !isFirstTime || !castle) return;

    auto splat = Instantiate(gooSplatGroupPrefab, Place().Position());
    splat->SetParent(castle->Object());
    // It belongs to the castle now.
    playingSide = castle->playingSide;
    if (playingSide == PlayingSide::Player) {
        const Vec3 scale = splat->transform.LocalScale();
        splat->transform.SetLocalScale({-std::abs(scale.x), scale.y, scale.z});
    }
    const Vec2 direction = velocity.LengthSquared() > 0.0001f ? velocity : Place().Right().XY();
    splat->Get<GooSplatPointGroup>()->Init(playingSide, level, castle, direction);
}
