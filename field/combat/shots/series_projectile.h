#pragma once
#include "field/combat/projectile.h"

enum class ProjectileParticleEnums;

// One that ends in several blasts, one after the other.
class SeriesProjectile : public Projectile {
protected:
    static constexpr double betweenBlasts = 0.2;

    // How a kind's blasts differ.
    struct Charge {
        std::optional<ProjectileParticleEnums> effect;  // none: that of the projectile
        float leastShare, reach;
        Blast::Blow blow;
        bool isElectric = false;  // sparks and crackles, and castles neither soften it nor rock
        bool getsSmaller = false;
    };
    void BlastOnce(Vec2 centre, const Charge& charge, int index);

    // It is gone, but the battle still waits for its blasts.
    void BeginSeries();
    bool IsOnTower() const;
};
