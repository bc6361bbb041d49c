#include "field/combat/shots/poison_projectile.h"

#include "field/combat/shots/poison_cloud.h"

void PoisonProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    // It may be told of its end more than once, and a portal sends it back whole.
    if (!destroyed && !isPortal) PoisonCloud::Leave(posionCloudPrefab, *this, hasHitcastle);
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
}
