#include "field/combat/units/unit_idle_juice.h"

#include <algorithm>
#include <cmath>

#include "engine/math/random.h"
#include "engine/math/smooth_damp.h"

namespace {

Ref<SceneObject> FindNamed(Ref<SceneObject> below, const std::string& name) {
    if (below->name == name) return below;
    for (auto& child : below->Children())
        if (auto found = FindNamed(child, name)) return found;
    return nullptr;
}

}  // namespace

void UnitIdleJuice::OnWoken() {
    for (float* phase : {&phaseA, &phaseB, &phaseC}) *phase = Random::ForTheEye().Range(0.f, 10.f);
    CacheBasePose();
}

void UnitIdleJuice::OnEnabled() {
    CacheBasePose();
    chestScaling = chestVelocity = headVelocity = {};
}

void UnitIdleJuice::FindBones() {
    if (!chestName.empty()) chest = FindNamed(Object(), chestName);
    if (!headName.empty()) head = FindNamed(Object(), headName);
    CacheBasePose();
}

void UnitIdleJuice::CacheBasePose() {
    if (chest) chestScale = chest->transform.LocalScale(), chestPosition = chest->transform.LocalPosition();
    if (head) headPosition = head->transform.LocalPosition();
}

void UnitIdleJuice::OnFrame() {
    if (!applyInLateUpdate) Apply();
}
void UnitIdleJuice::OnLateFrame() {
    if (applyInLateUpdate) Apply();
}

void UnitIdleJuice::Apply() {
    float delta = Time::Delta();
    if (delta <= 0) return;
    t += std::max(speed, 0.f) * delta;
    float playing = isPlaying ? 1 : 0, time = std::max(smoothTime, 0.0001f);
    float breath = (std::sin(phaseA + t) + std::sin(phaseB + 1.73f * t)) / 2;
    Vec2 sway = Vec2{std::sin(phaseB + 0.9f * t), std::sin(phaseC + 1.15f * t)} * playing;
    if (chest) {
        Transform& place = chest->transform;
        Vec3 scale = chestScale * (1 + chestScaleAmplitude * breath * playing);
        place.SetLocalScale(SmoothDamp(place.LocalScale(), scale, chestScaling, time, delta));
        Vec3 position = chestPosition + Vec3(sway * chestLocalOffsetAmplitude);
        place.SetLocalPosition(SmoothDamp(place.LocalPosition(), position, chestVelocity, time, delta));
    }
    if (head) {
        Vec3 position = headPosition + Vec3(sway * headLocalOffsetAmplitude);
        head->transform.SetLocalPosition(
            SmoothDamp(head->transform.LocalPosition(), position, headVelocity, time, delta));
    }
}
