#pragma once
#include <vector>

#include "combat/boost_effect.h"
#include "combat/projectile_data.h"
#include "core/global_events.h"
#include "engine/draw/material.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

class CastleManager;
class ParticleSystem;
class ProjectileController;
struct HelperItemSO;

// One thing that was fired: it flies, looks every frame for what it may hit, strikes once, and tells the battle when
// it is gone.
class Projectile : public Component {
public:
    // Set in the template.
    LayerMask playerCastleMask = SideMask(PlayingSide::Player), enemyCastleMask = SideMask(PlayingSide::Enemy);
    float timeBeforeDestroy = 1;      // between leaving the battle's count and the end of the object
    float timeoutBeforeDestroy = -1;  // how long it may live; below 0: as long as it flies
    Ref<SceneObject> projectileVisual;
    bool ignoreOutOfBounds = false;
    bool isHelperProjectile = false;
    bool ignoreCollisionExplosion = false;
    bool shouldFlipVisualForEnemy = true;
    Ref<SceneObject> particleTrailTrans;
    float explosionRadiusIncreasePerLevelForHelper = 0;
    std::vector<Ref<ParticleSystem>> trailParticles;  // end at the impact

    LayerMask castleMask = 0;  // what it can hit
    float explosionDistance = 0;
    float checkerDistance = 1;
    Ref<RigidBody> rb;
    std::shared_ptr<const Image> desShape;
    std::shared_ptr<ProjectileData> projectileData;
    int level = 0;
    int spawnTurnCounter = -1;
    float damageProjectile = 0;
    float randOffset = 0;  // how much farther than others it may fly out of the field
    Vec2 lastVelocity;
    PlayingSide playingSide = PlayingSide::Player;
    float initialForce = 0;
    BoostEffect currentBoostEffect = BoostEffect::NONE;
    float bottomCastleDmgMultiplier = 1;
    float timeoutBeforeDestroyCurrent = 0;
    bool setExplosionDistance = false;  // the castle's strength has changed it already
    bool detectedHit = false;
    bool destroyed = false;
    std::shared_ptr<HelperItemSO> helperItemSO;

    std::vector<Ref<Collider>> hits;  // within the blast
    bool directHit = false;
    Ref<Collider> theOneHit;

    // Those kinds that are special in flight.
    bool isCrow = false;
    int crowIndex = 0;
    float crowFactor = 0;
    bool triggeredBoomerang = false;
    Vec2 spikeSpawnPosition;  // where it was launched

    // Launches it, right after it was copied from its template. The side is 0 for the player, 1 for the enemy, and -1
    // for whose turn it is.
    void Init(Vec3 direction, float force, std::shared_ptr<ProjectileData> projectileData, int _level,
              int customPlayingSideIndex = -1);
    // The end of every projectile.
    virtual void OnProjectileHit(bool hasHitcastle, bool isPortal);

    void TriggerCrow(int index);
    void SetDoubleDamage();
    void SetExplosionDamage();
    void SetAdrenalinEffect(int level);
    // Splits into two that fly apart. Gives the new one.
    Ref<Projectile> Duplicate();

    bool IsOutOfBounds() const;
    bool HandleTimeoutBeforeDestroy();

    // The blast.
    void TriggerHit();
    void SetExplosionDistanceBasedOnPartLevel(int castlePartLevel);
    void OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier);

    // Where it touches things: a crow flies beside its path.
    Vec2 ProbePoint() const;
    bool Is(std::string_view name) const { return projectileData && projectileData->projectileName == name; }
    // All that belongs to a side, and the ground.
    static LayerMask SideMask(PlayingSide side);

    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    void PlayEndEffects(bool isPortal);
    void PlayExplosionParticle(Vec2 at) const;
    void Vanish();
    Routine EndFlight(bool isPortal);
    Routine LeaveBattle();

private:
    struct Blast {
        Vec2 centre;
        float radius;
        float leastShare;  // of the damage, at the rim
        // The unit that was struck itself feels the full blow, however far its middle is.
        bool strikesFar;
    };

    void MirrorVisual(bool isEnemyTurn);
    void SetStrength();
    float ClassicBotFactor() const;
    void Launch(Vec2 impulse);
    void PreloadExplosion() const;

    bool HasReachedCastle();
    bool ProbeCastle();
    void FindDirectHit(Vec2 at);
    int PartLevelAt(Vec2 point) const;

    void Strike(const Blast& blast);
    bool HurtUnit(const Collider& hit, const Blast& blast);
    // False where there is nothing to be cut.
    bool Cut(const Collider& hit, Vec2 at, float size) const;
    // Whether the blast was on the ground.
    bool HitGround(const Collider& hit, const Blast& blast) const;
    Routine Breach();

    void WaveLikeCrow();
    bool HasLeftCastlesBehind() const;
    Routine TurnBack();
    void ApplyBuff(std::shared_ptr<Material> ProjectileController::*material, float scale);

    Vec2 probedUntil;  // the way up to here was looked at
};
