#include "field/combat/shots/poison_projectile.h"

#include "engine/draw/renderers.h"
#include "field/combat/shots/poison_cloud.h"

void PoisonProjectile::Dress(Ref<SpriteRenderer> picture) {
    posionCloudPrefab = SceneObject::Create("PoisonCloud", Object()->Parent());
    posionCloudPrefab->Add<PoisonCloud>();
    auto cloud = SceneObject::Create("Picture", posionCloudPrefab)->Add<SpriteRenderer>();
    cloud->SetSprite(Sprite::Find("projectiles/poison_cloud"));
    cloud->order = picture->order - 2;
}

void PoisonProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    // It may be told of its end more than once.
    if (!destroyed) PoisonCloud::Leave(posionCloudPrefab, *this, OpponentOf(playingSide), hasHitcastle);
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
}
