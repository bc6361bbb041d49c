#include "field/castle/drive/castle_spider_wheel.h"

#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "engine/shape/limb.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/drive/castle_movement.h"

namespace {

constexpr float StepSeconds = 0.19f;
constexpr float RestHeight = 2;  // of a leg that finds no ground below it

}  // namespace

void CastleSpiderWheel::OnWoken() {
    DamageWheel(0);
    TriggerDamageFireParticle(false);
}

void CastleSpiderWheel::Init(int direction, int _index) {
    index = _index;
    bendGoalTrans->transform.SetLocalPosition({direction < 0 ? -5.f : 5.f, -0.5f});
    Vec2 hip = Place().Position().XY();
    targetPos = hip - Vec2{0, RestHeight};
    // A castle that doesn't move yet stands on its feet too.
    if (auto rig = GetInParents<CastleMovement>())
        if (auto ground = Physics::Ray(hip, {0, -1}, rig->rayLength, rig->groundMask)) targetPos = ground->point;
    targetMove->SetParent(nullptr);
    targetMove->transform.SetPosition(targetPos);
}

void CastleSpiderWheel::MoveTargetPos(Vec3 _targetPos) {
    targetPos = _targetPos;
    step.Stop();
    step = Start(Step(targetMove->transform.Position(), targetPos));
}

Routine CastleSpiderWheel::Step(Vec3 from, Vec3 to) {
    for (float seconds = 0; seconds < StepSeconds; seconds += Time::Delta()) {
        float way = seconds / StepSeconds;
        targetMove->transform.SetPosition(Lerp(from, to, way) + Vec3{0, curve.At(way) * height});
        co_await NextFrame();
    }
    targetMove->transform.SetPosition(to);
    // Feet that land together are heard one after the other.
    for (int i = 0; i < index; ++i) co_await NextFrame();
    if (auto particles = ParticlesController::Instance()) particles->PlayParticle(ParticleEnums::legHit, to);
}

void CastleSpiderWheel::DamageWheel(float factor) {
    SetRate(damageParticle, factor * SmokeAtFullDamage);
    if (factor >= 1) TriggerDamageFireParticle(true);
}

void CastleSpiderWheel::OnDestroyed() {
    if (targetMove) Destroy(targetMove);
}

void LegLimb::OnLateFrame() {
    if (!foot) return;
    Vec2 hip = Place().Position().XY(), way = foot->transform.Position().XY() - hip;
    bool bendsLeft = Cross(way, bendGoal->transform.Position().XY() - hip) > 0;
    LimbPose pose = SolveLimb(hip, upperLength, lowerLength, foot->transform.Position().XY(), bendsLeft);
    upper->transform.SetPosition(hip);
    upper->transform.SetAngle(pose.upperAngle);
    lower->transform.SetPosition(pose.joint);
    lower->transform.SetAngle(pose.lowerAngle);
    if (knee) knee->transform.SetPosition(pose.joint);
}
