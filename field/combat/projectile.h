#pragma once
#include <optional>
#include <vector>

#include "core/global_events.h"
#include "engine/draw/material.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/boost_effect.h"
#include "player/catalogue/projectile_data.h"

class Agent;
class ParticleSystem;
class PortalSpawnable;
class PowerUp;
class ProjectileController;
class SpriteRenderer;
struct HelperItemSO;

// One thing that was fired: it flies, looks every frame for what it may hit, strikes once, and tells the battle when
// it is gone. This is what all of them do. What a kind does in its own way is a class in field/combat/shots/, which
// overrides the moments of a flight.
class Projectile : public Component {
public:
    // Set in the template.
    float timeBeforeDestroy = 1;      // between leaving the battle's count and the end of the object
    float timeoutBeforeDestroy = -1;  // how long it may live; below 0: as long as it flies
    Ref<SceneObject> projectileVisual;
    bool ignoreOutOfBounds = false;
    bool isHelperProjectile = false;
    bool ignoreCollisionExplosion = false;
    bool shouldFlipVisualForEnemy = true;
    Ref<SceneObject> particleTrailTrans;  // trails that fly apart from it, and join it at its end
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
    std::optional<Vec2> portalEntryVfxPos;
    bool triggeredSpike = false;  // a spike has let its helpers go, by a tap or by the opponent's mind

    std::vector<Ref<Collider>> hits;  // within the blast
    bool directHit = false;
    Ref<Collider> theOneHit;

    // Launches it, right after it was copied from its template. No side means the one whose turn it is.
    void Init(Vec3 direction, float force, std::shared_ptr<ProjectileData> projectileData, int _level,
              PlayingSide side = PlayingSide::None);

    void SetDoubleDamage();
    void SetExplosionDamage();
    void SetAdrenalinEffect(int level);
    // Splits into two that fly apart, and that the gate won't split again.
    void Duplicate(Ref<PowerUp> gate);
    void AddProjectileToPortal(Ref<PortalSpawnable> portal);

    bool IsOutOfBounds() const;
    bool HandleTimeoutBeforeDestroy();

    void SetExplosionDistanceBasedOnPartLevel(int castlePartLevel);
    void OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier);
    // Sets goo and ice off that it touches.
    virtual void CheckForGoo(float distance, std::optional<Vec2> customPos = {}, bool destroyProjectileOnHit = true,
                             bool overrideProjectileAsNull = false);
    bool CheckIfHitFreeze(float distance) const;
    // One more blast, somewhere else.
    void CustomStamp(float customDistance, Vec3 position);

    // Where it touches things.
    virtual Vec2 ProbePoint() const { return Place().Position().XY(); }
    bool Is(std::string_view name) const { return projectileData && projectileData->projectileName == name; }

    // ---- The moments of a flight, in their order

    // Its template is being made. The picture is there, and whatever else belongs to its looks may join it.
    virtual void Dress(Ref<SpriteRenderer> /*picture*/) {}
    // It has left with others of the same shot, or alone. One that a gate has made is told nothing.
    virtual void JoinVolley(int /*index*/, int /*count*/) {}
    // The end of every projectile.
    virtual void OnProjectileHit(bool hasHitcastle, bool isPortal);
    // The impact.
    virtual void TriggerHit();

    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    // Where the castles stand.
    struct Field {
        Vec2 playerX, enemyX;
        float bottom, top;
        float Left() const { return std::min(playerX.x, enemyX.x); }
        float Right() const { return std::max(playerX.y, enemyX.y); }
    };

    virtual void MirrorVisual();
    // A gate has made it from this one, and it is about to leave.
    virtual void OnCopied(const Projectile& /*original*/) {}
    // It flies from now on. Nothing has touched it yet.
    virtual void OnLaunched() {}
    virtual bool HasFlownAway(const Field& field) const;
    // Once a frame. False when that was its end.
    virtual bool Fly() { return true; }
    // Walls, shields and portals don't exist for it.
    virtual bool PassesCastles() const { return false; }
    // By a gate that takes away.
    virtual void OnRejected() { OnProjectileHit(false, false); }
    // A castle or the ground, a moment before it bursts.
    virtual void OnTouched() {}
    virtual void Burst() { BurstWithin(explosionDistance); }
    virtual void OnHurt(Agent& /*unit*/) {}
    // Its blast has set off goo or ice.
    virtual void OnObstacleBurst(bool /*isGoo*/, Vec2 /*at*/) { OnProjectileHit(false, false); }
    virtual void PlayEndEffects(bool isPortal);
    virtual void ShowExplosion() const;

    // ---- What they are made of

    struct Blast {
        Vec2 centre;
        float radius;
        float leastShare = 0.1f;  // of the damage, at the rim
        float reach = 0.5f;       // of the radius, within which units are hurt
        // The unit that was struck itself feels the full blow, however far its middle is.
        bool strikesFar = false;
        enum class Blow { Direct, Indirect, AllDirect } blow = Blow::Direct;
        bool cuts = true;
        float shareAtRim = leastShare;  // what it would fall to without that limit
    };
    void BurstWithin(float radius, bool cuts = true);
    bool HurtUnit(const Collider& hit, const Blast& blast);
    // False where there is nothing to be cut.
    bool Cut(const Collider& hit, Vec2 at, float size) const;

    // Whether it has come so far, seen from its side.
    bool HasPassed(float x) const;
    void Vanish();
    Routine LeaveBattle();
    // Fast ones come far between two frames. They meet what lies in between, and in its order.
    void FollowWay() { probedFrom = std::exchange(probedUntil, ProbePoint()); }
    void GoAlongWay(LayerMask things);
    // All that is near at one point of its way. True when that was its end.
    virtual bool MeetThings();
    bool ProbePowerUps();
    bool ProbePortals();

    double secondsToLinger = 0;  // between its end and the battle's knowing of it

private:
    void SetStrength();
    void Launch(Vec2 impulse);
    Routine EndFlight(bool isPortal);

    bool ProbeCastle();
    void FindDirectHit(Vec2 at);
    void PassGate(Ref<PowerUp> gate);
    bool ProbeShields();

    void Strike(const Blast& blast);
    // Whether the blast was on the ground.
    bool HitGround(const Collider& hit, const Blast& blast) const;

    void ApplyBuff(std::shared_ptr<Material> ProjectileController::*material, float scale);

    Vec2 probedFrom, probedUntil;  // the piece of its way that is looked at in this frame
};
