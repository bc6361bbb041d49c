#include "field/combat/shots/ice_projectile.h"

#include "field/combat/shots/ice_block.h"

void IceProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    if (!destroyed && !isPortal) PoisonCloud::Leave(iceBlockPrefab, *this, hasHitcastle);
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
}
