#include "field/combat/units/unit_angler.h"

#include <cmath>

#include "engine/math/numbers.h"
#include "field/combat/quaternion_util.h"
#include "field/combat/units/agent.h"

namespace {

const Quaternion weaponAtEase = Quaternion::AboutZ(-90);  // the pictures' frames point upwards

}  // namespace

bool UnitAngler::IsEnemy() const { return agent && agent->playingSide != PlayingSide::Player; }

void UnitAngler::OnStarted() {
    agent = GetInParents<Agent>();
    if (agent) gunHolder = agent->gunParent;
    startingLocalPos = Pivot()->transform.LocalPosition().XY();
    startingLocalRot = Pivot()->transform.LocalRotation();
    ShowAiming(0);
}

void UnitAngler::ShowAiming(float degree) {
    auto [min, max] = minMaxAimingAngle;
    float angle = max + (IsEnemy() ? -degree : degree) * (max - min) / 180;
    auto [lowest, highest] = IsEnemy() ? clampMinMaxAimingAngle : minMaxAimingAngle;
    aimingAngle = std::clamp(angle, lowest, highest);
    aimingAngle01 = (max - aimingAngle) / (max - min);
    RestartSettling();
}

void UnitAngler::ShowAimingFromDirection(Vec2 firingDir) {
    auto [min, max] = minMaxAimingAngle;
    float forward = IsEnemy() ? -firingDir.x : firingDir.x;
    aimingAngle = std::clamp(ToDegrees(std::atan2(firingDir.y, forward)), min, max);
    aimingAngle01 = min == max ? 0 : Clamp01((aimingAngle - min) / (max - min));
    RestartSettling();
}

void UnitAngler::RestartSettling() {
    if (!Object()->IsActiveInHierarchy()) return;
    delayedResetCoroutine.Stop();
    delayedResetCoroutine = Start(DelayedResetIE());
}

// The newest aim holds as long as others follow every frame.
Routine UnitAngler::DelayedResetIE() {
    constexpr float seconds = 0.5f;
    gunHolderLocalPosRefVel = {};
    float angle = aimingAngle, share = aimingAngle01;
    Vec3 place = gunHolder ? gunHolder->transform.LocalPosition() : Vec3{};
    Ref<SceneObject> weapon = driveGunVisualRotation && gunHolder ? gunHolder->Child(0) : nullptr;
    Quaternion turn = weapon ? weapon->transform.LocalRotation() : Quaternion{};
    for (float t = 0; t < seconds;) {
        co_await NextFrame();
        t += Time::Delta();
        float k = Clamp01(t / seconds);
        aimingAngle = angle * (1 - k);
        aimingAngle01 = Lerp(share, 0.5f, k);
        if (weapon) weapon->transform.SetLocalRotation(Slerp(turn, weaponAtEase, k));
        if (gunHolder) {
            Vec2 now = Lerp(place.XY(), defaultAngleGunHolderLocalPos, k);
            gunHolder->transform.SetLocalPosition({now.x, now.y, place.z});
        }
    }
}

void UnitAngler::OnFrame() {
    if (stopAngling) return;
    Transform& pivot = Pivot()->transform;
    float angle = aimingAngle + recoilAngle;
    if (aimOffset) {
        constexpr float furthest = 55;
        Quaternion target = startingLocalRot * Quaternion::AboutZ(std::clamp(angle, -furthest, furthest));
        pivot.SetLocalRotation(QuaternionUtil::SmoothDamp(pivot.LocalRotation(), target, rotVel, 0.2f));
    } else {
        pivot.SetRotation(QuaternionUtil::SmoothDamp(pivot.Rotation(), Quaternion::AboutZ(angle), rotVel, 0.1f));
    }
    // Whoever leans far, stands a little lower.
    float tilt = std::abs(DeltaAngle(Place().Angle(), pivot.Angle()));
    pivot.SetLocalPosition({startingLocalPos.x, startingLocalPos.y - 0.2f * tilt / 90});
}

Vec2 UnitAngler::GetGunHolderLocalPos(float share) const {
    float way = 2 * Clamp01(share);
    return way <= 1 ? Lerp(minAngleGunHolderLocalPos, defaultAngleGunHolderLocalPos, way)
                    : Lerp(defaultAngleGunHolderLocalPos, maxAngleGunHolderLocalPos, way - 1);
}

void UnitAngler::OnLateFrame() {
    if (stopAngling || !gunHolder || gunHolder == Pivot()) return;
    Transform& mount = gunHolder->transform;
    Vec3 place = mount.LocalPosition();
    Vec2 next =
        SmoothDamp(place.XY(), GetGunHolderLocalPos(aimingAngle01), gunHolderLocalPosRefVel, 0.1f, Time::Delta());
    mount.SetLocalPosition({next.x, next.y, place.z});
    Quaternion aim = Quaternion::AboutZ(IsEnemy() ? -aimingAngle : aimingAngle);
    mount.SetRotation(QuaternionUtil::SmoothDamp(mount.Rotation(), aim, qRef0, 0.1f));
}

void UnitAngler::OnDisabled() {
    delayedResetCoroutine.Stop();
    stopAngling = true;
}
