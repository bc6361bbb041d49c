#pragma once
#include <unordered_set>

#include "engine/physics/circle_collider.h"
#include "field/combat/projectile.h"

class ShieldSpawnable;

// A bomb that bounces. A choir sings from its first touch until it bursts, and a ring of shards flies out.
class HolyBombProjectile : public Projectile {
public:
    // Set in the template.
    Ref<CircleCollider> collider;
    float ignoreOwnCastleCollisionSeconds = 0.35f;
    float ignoreOwnShieldCheckRadius = 1;
    float disableFriendlyShieldCollidersSeconds = 0.2f;
    float ignoreNearbyShieldOnSpawnSeconds = 0.5f;
    std::shared_ptr<ProjectileData> subProjectileData;
    int subProjectileCount = 8;
    float subProjectileSpawnOffset = 0.15f;
    float spinSpeedDegreesPerSecond = 360;

    void Dress(Ref<SpriteRenderer> picture) override;
    void OnProjectileHit(bool hasHitCastle, bool isPortal) override;
    void Detonate();

    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

protected:
    void OnLaunched() override;
    bool MeetThings() override;

private:
    void IgnoreShields();
    bool IsFriendly(const ShieldSpawnable& shield) const;
    Routine TemporarilyIgnoreOwnCastleCollisions();
    Routine DisableShieldCollidersForSeconds(Ref<ShieldSpawnable> shield, float seconds);
    void Bounce(const Collider::Contact& contact);
    bool PassesShield(const Ref<Collider>& other);
    Routine DetonateAfterDelay();
    void CancelDetonationCountdownAndSound();
    void StopWobble();

    void Reserve();
    void ReturnReserved();
    void BeginSpawnSubProjectiles();
    void SpawnSubProjectilesImmediate(bool clampInsideBounds);
    Routine SpawnSubProjectiles();
    void DoSpawnSubProjectiles(Vec3 origin, bool clampInsideBounds);
    float ClampInsideBounds(float x) const;

    bool _detonated = false;
    bool _subProjectilesSpawned = false;
    int _reservedSubProjectilesAmount = 0;
    std::unordered_set<Ref<Collider>> _ignoredOwnShieldColliders;
    std::unordered_set<Ref<ShieldSpawnable>> _damagedShields, _tempDisabledFriendlyShields;
    double _spawnTime = 0;
    Ref<SceneObject> _spawnCastle;  // the nearer one at the start
    bool _wobbleEnabled = true;
    float _wobbleTime = 0, _spinDirection = 1;
    RoutineHandle _detonateCoroutine;
    int _hallelujahSfxIndex = -1;
};
