#pragma once
#include "field/combat/projectile.h"

// Leaves a poisonous cloud where it ends.
class PoisonProjectile : public Projectile {
public:
    Ref<SceneObject> posionCloudPrefab;

    void Dress(Ref<SpriteRenderer> picture) override;
    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
};
