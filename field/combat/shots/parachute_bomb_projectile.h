#pragma once
#include <optional>

#include "engine/math/quaternion.h"
#include "field/combat/projectile.h"

// Rises to a point above the other castle, opens its parachute, and drifts down.
class ParachuteBombProjectile : public Projectile {
public:
    // Set in the template.
    Ref<SceneObject> parachute;
    Ref<SceneObject> rotateTarget;
    float hitThreshold = 0.1f;
    float parachuteGravityScale = 0.7f, parachuteDrag = 1;
    float chuteSwayAmplitude = 3, chuteSwayFrequency = 2.4f;
    float chuteMaxHorizontalSpeed = 2.5f;
    float terminalFallSpeed = -7.5f;
    float tiltFactor = 10;
    float fallSmoothTime = 0.18f, tiltSmoothTime = 0.1f;
    bool useSmoothing = false;
    float swayResponsiveness = 5;
    float swayRandomPhase = 0;

    std::optional<Vec3> targetPosition;  // where it opens
    bool hasReachedTopPoint = false, isChuteDeployed = false;

    void Dress(Ref<SpriteRenderer> picture) override;
    void OnProjectileHit(bool hasHitCastle, bool isPortal) override;
    void ReachTopAndDeploy();
    void UpdateFacingAndTilt();
    void CustomFaceRotation(Vec2 direction);

    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

protected:
    void OnLaunched() override;

private:
    void FoldUp();

    bool isLaunched = false;
    float _originalGravityScale = 1, _originalDrag = 0;
    float _vyVel = 0;
    Vec4 _rotVel;
    std::optional<Quaternion> customFacing;
};
