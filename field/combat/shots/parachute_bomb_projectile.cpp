#include "field/combat/shots/parachute_bomb_projectile.h"

#include "engine/draw/renderers.h"
#include "engine/math/angle.h"
#include "engine/math/direction.h"
#include "engine/math/numbers.h"
#include "engine/math/smooth_damp.h"
#include "field/battle/battle_controller.h"
#include "field/combat/quaternion_util.h"
#include "field/combat/units/face_velocity.h"

namespace {

// The next turn waits while it hangs in the air.
void StretchTurnEnd(float seconds) {
    if (auto battle = BattleController::Instance()) battle->additionalDelayAfterTurnEnd = seconds;
}

}  // namespace

void ParachuteBombProjectile::Dress(Ref<SpriteRenderer> picture) {
    auto silk = SceneObject::Create("Picture", Object())->Add<SpriteRenderer>();
    silk->SetSprite(Sprite::Find("projectiles/parachute"));
    silk->order = picture->order - 1;
    silk->Place().SetLocalPosition({0, 0.95f});
    parachute = silk->Object();
    rotateTarget = projectileVisual;
}

void ParachuteBombProjectile::OnLaunched() {
    _originalGravityScale = rb->GravityScale();
    _originalDrag = rb->Drag();
    isLaunched = true;
    if (parachute) parachute->SetActive(false);
    StretchTurnEnd(10);
}

void ParachuteBombProjectile::OnFrame() {
    if (!projectileData || detectedHit) return;
    const Vec2 drift = rb->Velocity();
    Projectile::OnFrame();
    if (detectedHit) return;
    if (isChuteDeployed) rb->SetVelocity(drift);
    if (!hasReachedTopPoint && targetPosition && Place().Position().y >= targetPosition->y - hitThreshold)
        ReachTopAndDeploy();
    if (isChuteDeployed) UpdateFacingAndTilt();
}

void ParachuteBombProjectile::ReachTopAndDeploy() {
    hasReachedTopPoint = isChuteDeployed = true;
    Place().SetPosition(*targetPosition);
    if (auto facing = Get<FaceVelocity>()) facing->SetEnabled(false);
    if (parachute) parachute->SetActive(true);
    rb->SetGravityScale(parachuteGravityScale);
    rb->SetDrag(parachuteDrag);
    const Vec2 velocity = rb->Velocity();
    rb->SetVelocity({velocity.x / 2, std::min(velocity.y, 0.f)});
}

void ParachuteBombProjectile::OnPhysicsStep() {
    if (!isChuteDeployed) return;
    const auto step = float(Time::PhysicsStep);
    const Vec2 velocity = rb->Velocity();
    const float sway =
        chuteSwayAmplitude * std::sin(2 * Pi * chuteSwayFrequency * (float(Time::Now()) + swayRandomPhase));
    const float x = velocity.x + (sway - velocity.x) * Clamp01(swayResponsiveness * step);
    rb->SetVelocity({std::clamp(x, -chuteMaxHorizontalSpeed, chuteMaxHorizontalSpeed),
                     SmoothDamp(velocity.y, terminalFallSpeed, _vyVel, fallSmoothTime, step)});
}

void ParachuteBombProjectile::CustomFaceRotation(Vec2 direction) {
    customFacing = Quaternion::AboutZ(AngleOf(direction));
}

void ParachuteBombProjectile::UpdateFacingAndTilt() {
    const Vec2 velocity = rb->Velocity();
    if (!rotateTarget || (!customFacing && velocity.LengthSquared() < 1e-6f)) return;
    const float ahead = AngleOf(velocity);
    const Quaternion facing = customFacing.value_or(Quaternion::AboutZ(ahead - tiltFactor * velocity.x));
    Transform& place = rotateTarget->transform;
    place.SetRotation(useSmoothing ? QuaternionUtil::SmoothDamp(place.Rotation(), facing, _rotVel, tiltSmoothTime)
                                   : facing);
}

void ParachuteBombProjectile::FoldUp() {
    if (!std::exchange(isLaunched, false)) return;
    if (rb) {
        rb->SetGravityScale(_originalGravityScale);
        rb->SetDrag(_originalDrag);
    }
    if (parachute) parachute->SetActive(false);
    hasReachedTopPoint = isChuteDeployed = false;
    customFacing.reset();
    StretchTurnEnd(0);
}

void ParachuteBombProjectile::OnProjectileHit(bool hasHitCastle, bool isPortal) {
    FoldUp();
    Projectile::OnProjectileHit(hasHitCastle, isPortal);
}

void ParachuteBombProjectile::OnDisabled() { FoldUp(); }
