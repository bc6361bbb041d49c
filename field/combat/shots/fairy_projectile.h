#pragma once
#include "field/combat/projectile.h"

// Leaves little stars behind that hang in the air. When it ends, they all fly at the castle.
class FairyProjectile : public Projectile {
public:
    // One that hangs, and how it will fly.
    struct FrozenTrailProjectile {
        Ref<Projectile> proj;
        Vec2 mainDirAtSpawn;
        float launchForce;
        int perpSign;
    };

    // Set in the template.
    std::shared_ptr<ProjectileData> secondaryProjectileData;
    float trailSpawnIntervalSeconds = 0.2f;
    float secondaryForceMultiplier = 0;  // none: 1
    bool useVelocityDirection = true;
    Vec2 secondaryFixedDirection{0, -1};

    void Dress(Ref<SpriteRenderer> picture) override;
    void OnProjectileHit(bool hasHitCastle, bool isPortal) override;
    void SpawnSecondaryProjectileAt(Vec3 position);
    void ReleaseFrozenTrailProjectiles();
    void StopTrailSpawn();
    int HangingCount() const { return int(_frozenTrailProjectiles.size()); }

    void OnDestroyed() override;

protected:
    void OnLaunched() override;

private:
    Routine SpawnSecondaryTrail();
    Vec2 FlightDirection() const;
    Vec2 ReleaseDirection(const FrozenTrailProjectile& hanging) const;

    RoutineHandle _trailSpawnCoroutine;
    bool _stopTrailSpawn = false;
    bool _allowTrailSpawn = true;  // what it leaves behind leaves nothing itself
    std::vector<FrozenTrailProjectile> _frozenTrailProjectiles;
};
