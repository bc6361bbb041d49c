#pragma once
#include <optional>
#include <vector>

#include "core/global_events.h"
#include "engine/draw/material.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/boost_effect.h"
#include "player/catalogue/projectile_data.h"

class CastleManager;
class ParticleSystem;
class PoisonIvyProjectile;
class PortalSpawnable;
class PowerUp;
class ProjectileController;
struct HelperItemSO;

// One thing that was fired: it flies, looks every frame for what it may hit, strikes once, and tells the battle when
// it is gone. Its name says what is special about it.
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
    bool slideOnGround = false;  // it runs on along the ground instead of bursting
    Ref<SceneObject> particleTrailTrans;
    float explosionRadiusIncreasePerLevelForHelper = 0;
    std::vector<Ref<ParticleSystem>> trailParticles;  // end at the impact
    std::shared_ptr<ProjectileData> napalmProjectileData;
    std::shared_ptr<const Sprite> napalmHatchOpenSprite;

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
    std::optional<Vec2> portalEntryVfxPos;

    std::vector<Ref<Collider>> hits;  // within the blast
    bool directHit = false;
    Ref<Collider> theOneHit;

    // On the ground.
    bool isSlidingOnGround = false, slideInit = false;
    float slideSpeed = 18, slideFriction = 0, slideMaxDuration = 10;
    float probeDown = 100, groundYOffset = 0.02f;
    bool alignToSlope = true;
    float slideDir = 1, slideElapsed = 0;

    // Those kinds that are special in flight.
    bool isCrow = false;
    int crowIndex = 0;
    float crowFactor = 0;
    bool triggeredBoomerang = false;
    Vec2 spikeSpawnPosition;  // where it was launched
    bool triggeredSpike = false;
    bool startSpawningNapal = false;
    float napalmSpawnTime = 0;
    bool targetExposedUnits = false;
    float mageDistanceDropStep = 2;
    Vec2 mageLastDropPosition;
    bool mageDropSpawningStarted = false, mageDropSpawningInit = false;
    bool bursterTriggered = false, bursterMidpointSortingSet = false, bursterEnemyDetonationPlanned = false;
    Vec2 bursterEnemyDetonationPosition;

    // And at the impact.
    bool triggeredAirLaserFollowUp = false;
    bool spawnsInfection = false;
    bool pirateShipSpawned = false;
    std::vector<Ref<SceneObject>> toys, cockroaches;
    int roachesReached = 0;
    Ref<PoisonIvyProjectile> pIvy;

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
    // Splits into two that fly apart, and that the gate won't split again.
    void Duplicate(Ref<PowerUp> gate);
    void AddProjectileToPortal(Ref<PortalSpawnable> portal);

    bool IsOutOfBounds() const;
    bool HandleTimeoutBeforeDestroy();

    // The blast.
    void TriggerHit();
    void SetExplosionDistanceBasedOnPartLevel(int castlePartLevel);
    void OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier);
    // Sets goo and ice off that it touches.
    void CheckForGoo(float distance, std::optional<Vec2> customPos = {}, bool destroyProjectileOnHit = true,
                     bool overrideProjectileAsNull = false);
    bool CheckIfHitFreeze(float distance) const;
    // One more blast, somewhere else.
    void CustomStamp(float customDistance, Vec3 position);
    void DetectRoachReached(Ref<SceneObject> cockroach);

    // Where it touches things: a crow flies beside its path.
    Vec2 ProbePoint() const;
    bool Is(std::string_view name) const { return projectileData && projectileData->projectileName == name; }
    // All that belongs to a side, and the ground.
    static LayerMask SideMask(PlayingSide side);

    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    // It flies from now on. Nothing has touched it yet.
    virtual void OnLaunched() {}
    void PlayEndEffects(bool isPortal);
    void Vanish();
    Routine EndFlight(bool isPortal);
    Routine LeaveBattle();
    // Fast ones come far between two frames: what lies in between counts too.
    void FollowWay() { probedFrom = std::exchange(probedUntil, ProbePoint()); }
    // What there is to win on its way. False when that was its end.
    bool ProbePowerUps();
    bool ProbePortals();

private:
    struct Blast {
        Vec2 centre;
        float radius;
        float leastShare = 0.1f;  // of the damage, at the rim
        float reach = 0.5f;       // of the radius, within which units are hurt
        // The unit that was struck itself feels the full blow, however far its middle is.
        bool strikesFar = false;
        enum class Blow { Direct, Indirect, AllDirect } blow = Blow::Direct;
    };
    // How those kinds differ that end in several blasts.
    struct Charge;

    void MirrorVisual(bool isEnemyTurn);
    void SetStrength();
    void Launch(Vec2 impulse);
    void BeginKind();

    bool HasReachedCastle();
    bool ProbeCastle();
    void FindDirectHit(Vec2 at);
    void ReleaseFollowUp();
    Ref<Collider> OnTheWay(LayerMask layers) const;
    void PassGate(Ref<PowerUp> gate);
    bool ProbeShields();

    void Strike(const Blast& blast);
    bool HurtUnit(const Collider& hit, const Blast& blast);
    // False where there is nothing to be cut.
    bool Cut(const Collider& hit, Vec2 at, float size) const;
    // Whether the blast was on the ground.
    bool HitGround(const Collider& hit, const Blast& blast) const;

    // Those that end in several blasts.
    bool BeginSeries();
    void BlastOnce(Vec2 centre, const Charge& charge, int index);
    Routine Breach();
    Routine ScatterToys();
    bool ReleaseCockroaches();
    Routine RunCockroaches(bool onTower);
    std::vector<Vec2> CockroachTargets(bool onTower) const;
    Routine GrowIvy(bool onTower);
    Vec2 IvyEnd(bool onTower) const;

    void WaveLikeCrow();
    bool HasLeftCastlesBehind() const;
    Routine TurnBack();
    void ProbeSpikeRelease();
    void DropNapalm();
    void HomeIn();
    void DropMageOrbs();
    bool TouchesGround() const;
    // True when it has burst.
    bool FlyAsBurster();
    bool PlanDetonation();
    bool HasReachedDetonation() const;
    void TriggerBurster();
    bool WaitsForTap() const;
    void ShowTapHint(bool isShown) const;
    bool HasPassedMiddle(float middle) const;
    void RaiseOrder(int order);

    void StayAboveGround();
    void Slide();
    bool SlidesIntoCastle();
    bool FollowGround();

    void ApplyBuff(std::shared_ptr<Material> ProjectileController::*material, float scale);

    Vec2 probedFrom, probedUntil;  // the piece of its way that is looked at in this frame
};
