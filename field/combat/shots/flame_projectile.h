#pragma once
#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/draw/renderers.h"
#include "engine/physics/physics.h"
#include "field/combat/boost_effect.h"

class ParticleSystem;

// One of the many flames of a flamethrower. It flies straight until it touches something, and is used again.
class FlameProjectile : public Component {
public:
    // Set in the template.
    Ref<SpriteRenderer> spriteRend;
    float moveSpeed = 22;
    Ref<ParticleSystem> fireBallObject;
    float checkerDistance = 0.3f;

    bool initialized = false;
    int directionToCheck = 0;  // 1 flies to the right, -1 to the left
    float positionToStop = 0;
    LayerMask castleMask = 0;
    float explosionDistance = 0;
    std::vector<Ref<Collider>> hits;
    float damageProjectile = 0;
    std::shared_ptr<const Image> desShape;
    PlayingSide playingSide = PlayingSide::Player;
    float yDistanceToStop = 9999, minYDistanceToStop = -9999;
    bool hitHappened = false;
    Ref<Collider> theOneHit;
    bool directHit = false;
    bool setExplosionDistance = false;
    bool stoppedMoving = false;

    void Init(int directionToCheck, float positionToStop, PlayingSide playingSide, float damage,
              std::shared_ptr<const Image> desShape, int level, float explosionDistance);
    void SetAdrenalinEffect(int buffLevel);
    void SetExplosionDistanceBasedOnPartLevel(int castlePartLevel);
    void TriggerHit();
    void CheckForGoo(float distance);
    void StopMoving();

    void OnFrame() override;

private:
    // How far it comes between two looks is how deep it burns: so it looks around as often on every screen.
    static constexpr float betweenLooks = 1 / 60.f;

    Vec2 At() const { return Place().Position().XY(); }
    void DressUp();
    void LookAround();
    bool TouchesCastle();
    bool HasFlownPast() const;
    void BurnOut();
    Routine ReturnLater();
    bool HurtUnit(const Collider& hit) const;

    float untilLook = betweenLooks;  // in seconds
};
