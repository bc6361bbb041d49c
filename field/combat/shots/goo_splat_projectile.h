#pragma once
#include "field/combat/projectile.h"

// Leaves goo on the castle that it strikes.
class GooSplatProjectile : public Projectile {
public:
    Ref<SceneObject> gooSplatGroupPrefab;

    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
    // Goo does nothing to goo.
    void CheckForGoo(float, std::optional<Vec2>, bool, bool) override {}
};
