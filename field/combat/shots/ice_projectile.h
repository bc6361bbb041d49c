#pragma once
#include "field/combat/projectile.h"

// Leaves a block of ice where it ends.
class IceProjectile : public Projectile {
public:
    Ref<SceneObject> iceBlockPrefab;

    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
};
