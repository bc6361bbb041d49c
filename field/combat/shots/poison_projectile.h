#pragma once
#include "field/combat/projectile.h"

// Leaves a poisonous cloud where it ends.
class PoisonProjectile : public Projectile {
public:
    Ref<SceneObject> posionCloudPrefab;

    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
};
