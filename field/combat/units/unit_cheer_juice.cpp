#include "field/combat/units/unit_cheer_juice.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
#include "engine/math/smooth_damp.h"
#include "field/combat/units/agent_body_parts_ref_holder.h"
#include "field/combat/units/unit_angler.h"

namespace {

float Smooth01(float x) {
    float y = Clamp01(x);
    return y * y * (3 - 2 * y);
}

float Share(float from, float to, float value) { return from == to ? 0 : Clamp01((value - from) / (to - from)); }

// Up until the peak, and down again.
float HopAt(float phase, float peak) {
    float p = std::clamp(peak, 0.01f, 0.99f);
    return phase <= p ? Smooth01(phase / p) : 1 - Smooth01((phase - p) / (1 - p));
}

}  // namespace

void UnitCheerJuice::Joint::Rest(Ref<SceneObject> newPart) {
    part = newPart;
    if (!part) return;
    position = part->transform.LocalPosition();
    rotation = part->transform.LocalRotation();
}

void UnitCheerJuice::Joint::Forget() {
    velocity = {};
    turning = {};
}

void UnitCheerJuice::Joint::Snap() const {
    if (!part) return;
    part->transform.SetLocalPosition(position);
    part->transform.SetLocalRotation(rotation);
}

void UnitCheerJuice::Joint::Follow(Vec3 offset, float degrees, float time) {
    if (!part) return;
    Transform& place = part->transform;
    float delta = Time::Delta();
    place.SetLocalPosition(SmoothDamp(place.LocalPosition(), position + offset, velocity, time, delta));
    Quaternion target = rotation * Quaternion::AboutZ(degrees);
    place.SetLocalRotation(SmoothDamp(place.LocalRotation(), target, turning, time, delta));
}

void UnitCheerJuice::StartCheer() { Begin(false); }
void UnitCheerJuice::PlayerCheerOneShoot() { Begin(true); }

void UnitCheerJuice::Begin(bool once) {
    if (isPlaying) return;
    t = previousPhase = 0;
    isPlaying = true;
    isOneShot = once;
    loopDuration = once ? loopDurationOneTime : loopDurationCheerTime;
    if (angler) angler->stopAngling = true;
    ResetToBaseImmediate();
}

void UnitCheerJuice::StopCheer() {
    if (!isPlaying) return;
    isPlaying = isOneShot = false;
    if (angler) angler->stopAngling = false;
}

void UnitCheerJuice::FindBones() {
    bodyParts->FindAll();
    CacheBasePose();
}

void UnitCheerJuice::CacheBasePose() {
    if (!bodyParts || !bodyParts->unitRoot) return;
    rootPosition = bodyParts->unitRoot->transform.LocalPosition();
    rootScale = bodyParts->unitRoot->transform.LocalScale();
    joints[Weapon].Rest(bodyParts->weapon);
    joints[HandL].Rest(bodyParts->handL);
    joints[HandR].Rest(bodyParts->handR);
    joints[Head].Rest(bodyParts->head);
    joints[LegL].Rest(bodyParts->legL);
    joints[LegR].Rest(bodyParts->legR);
}

void UnitCheerJuice::ForgetVelocities() {
    for (Joint& joint : joints) joint.Forget();
}

void UnitCheerJuice::ResetToBaseImmediate() {
    ForgetVelocities();
    rootVelocity = rootScaling = {};
    weaponInFlight = false;
    weaponFlightT = 0;
    hasWeapon = startWithWeapon;
    for (Joint& joint : joints) joint.Snap();
    if (!bodyParts || !bodyParts->unitRoot) return;
    bodyParts->unitRoot->transform.SetLocalPosition(rootPosition);
    bodyParts->unitRoot->transform.SetLocalScale(rootScale);
}

void UnitCheerJuice::OnWoken() {
    if (!angler) angler = (Object()->Parent() ? Object()->Parent() : Object())->GetInChildren<UnitAngler>();
    CacheBasePose();
}

void UnitCheerJuice::OnEnabled() {
    CacheBasePose();
    ForgetVelocities();
    rootVelocity = rootScaling = {};
    weaponInFlight = false;
    weaponFlightT = previousPhase = 0;
    hasWeapon = startWithWeapon;
}

void UnitCheerJuice::OnDisabled() {
    isPlaying = false;
    if (angler) angler->stopAngling = false;
    ResetToBaseImmediate();
}

void UnitCheerJuice::OnFrame() {
    if (!applyInLateUpdate) Apply();
}
void UnitCheerJuice::OnLateFrame() {
    if (applyInLateUpdate) Apply();
}

void UnitCheerJuice::Apply() {
    if (!bodyParts || !bodyParts->unitRoot || Time::Delta() <= 0) return;
    if (!isPlaying) return ReturnToBase();

    loopDuration = std::max(loopDuration, 0.01f);
    t += Time::Delta();
    float phase = isOneShot ? Clamp01(t / loopDuration) : Repeat(t, loopDuration) / loopDuration;
    if (phase < previousPhase) ForgetVelocities();
    if (previousPhase < releaseTime && releaseTime <= phase && hasWeapon && !weaponInFlight) Throw();
    previousPhase = phase;

    float height = HopAt(phase, jumpPeakTime);
    Hop(height);
    float time = std::max(smoothTime, 0.0001f), inAir = Smooth01(height);
    float bop = std::sin(phase * 2 * Pi * std::max(headBopSpeed, 0.01f)) * (1 + inAir * headBopInAirBoost);
    joints[Head].Follow({0, bop * headBopHeight}, bop * headBopRotationDegrees, time);
    float tuck = inAir * legInAirInwardAngleDegrees;
    joints[LegL].Follow({inAir * legInAirInwardX, inAir * legInAirInwardY}, tuck, time);
    joints[LegR].Follow({-inAir * legInAirInwardX, inAir * legInAirInwardY}, -tuck, time);
    MoveArms(phase);

    if (isOneShot && t >= loopDuration && !weaponInFlight) StopCheer();
}

void UnitCheerJuice::Hop(float height) {
    Transform& root = bodyParts->unitRoot->transform;
    float delta = Time::Delta(), time = std::max(smoothTime, 0.0001f), squash = height * jumpSquash;
    Vec3 position = rootPosition + Vec3{0, height * jumpHeight};
    root.SetLocalPosition(SmoothDamp(root.LocalPosition(), position, rootVelocity, time, delta));
    Vec3 scale = rootScale * Vec3{1 - squash, 1 + 0.75f * squash, 1};
    root.SetLocalScale(SmoothDamp(root.LocalScale(), scale, rootScaling, time, delta));
}

Vec3 UnitCheerJuice::InThrowFrame(Vec2 offset) const {
    Vec2 up = armsThrowDirectionLocal.LengthSquared() < 0.0001f ? Vec2::Up() : armsThrowDirectionLocal.Normalized();
    return up.Left() * offset.x + up * offset.y;
}

// The arms swing back with the weapon, throw it, and come down again.
void UnitCheerJuice::MoveArms(float phase) {
    bool isArmed = hasWeapon && !weaponInFlight;
    float time = std::max(smoothTime, 0.0001f);
    float raise = isArmed ? Smooth01(Share(armsLag, releaseTime, phase)) : 0;
    float returnEnd = Clamp01(releaseTime + armsReturnTime);
    float back = returnEnd > releaseTime ? Smooth01(Share(releaseTime, returnEnd, phase)) : 1;
    Vec3 grounded = InThrowFrame(groundedArmsOffsetLocal), raised = InThrowFrame(armsUpBehindOffsetLocal);
    Vec3 arms = isArmed ? LerpUnclamped(LerpUnclamped(grounded, raised, raise), grounded, back) : Vec3{};

    if (weaponInFlight)
        Fly();
    else
        joints[Weapon].Follow(arms, 0, time);

    float pulse = isArmed ? Smooth01(1 - std::abs(phase - releaseTime) / 0.08f) : 0;
    joints[HandL].Follow(arms * raise + InThrowFrame(leftHandLocalOffset) * pulse, pulse * handRotationDegrees, time);
    joints[HandR].Follow(arms * raise + InThrowFrame(rightHandLocalOffset) * pulse, pulse * handRotationDegrees, time);
}

void UnitCheerJuice::Throw() {
    if (!joints[Weapon].part) return;
    float gravity = std::max(weaponThrowGravity, 0.01f);
    weaponThrowVUp = std::sqrt(2 * gravity * std::max(weaponThrowApexHeight, 0.f));
    weaponFlightDuration = 2 * weaponThrowVUp / gravity;
    weaponThrowVSide = weaponFlightDuration > 0.0001f ? weaponThrowRange / weaponFlightDuration : 0;
    weaponThrowOrigin = joints[Weapon].part->transform.LocalPosition();
    weaponFlightT = 0;
    weaponInFlight = weaponFlightDuration > 0.01f;
    hasWeapon = !weaponInFlight;
}

void UnitCheerJuice::Fly() {
    weaponFlightT += Time::Delta();
    float time = std::min(weaponFlightT, weaponFlightDuration);
    float height = weaponThrowVUp * time - std::max(weaponThrowGravity, 0.01f) * time * time / 2;
    Vec3 offset = InThrowFrame({weaponThrowVSide * time, height});
    joints[Weapon].part->transform.SetLocalPosition(weaponThrowOrigin + offset);
    if (weaponFlightT < weaponFlightDuration) return;
    // Caught.
    weaponFlightT = 0;
    hasWeapon = true;
    weaponInFlight = false;
    joints[Weapon].Forget();
    joints[Weapon].Snap();
}

void UnitCheerJuice::ReturnToBase() {
    Hop(0);
    for (Joint& joint : joints) joint.Follow({}, 0, std::max(smoothTime, 0.0001f));
}
