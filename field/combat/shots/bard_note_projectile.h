#pragma once
#include "field/combat/projectile.h"

// Music that nobody can resist: whoever is near where it ends dances.
class BardNoteProjectile : public Projectile {
public:
    float checkerDistanceBard = 6;

    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
};
