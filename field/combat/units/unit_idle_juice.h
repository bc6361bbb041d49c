#pragma once
#include <string>

#include "engine/math/vector.h"
#include "engine/object/component.h"

// A unit that stands and breathes: chest and head sway by slow waves, never two units alike.
class UnitIdleJuice : public Component {
public:
    std::string chestName = "Chest", headName = "Head";
    Ref<SceneObject> chest, head;
    float speed = 1;
    bool applyInLateUpdate = true;
    float chestScaleAmplitude = 0.03f;
    Vec2 chestLocalOffsetAmplitude{0.015f, 0.015f}, headLocalOffsetAmplitude{0.03f, 0.03f};
    float smoothTime = 0.12f;

    void StartIdleAnimation() { isPlaying = true; }
    void StopIdleAnimation() { isPlaying = false; }
    bool IsPlaying() const { return isPlaying; }
    void FindBones();

    void OnWoken() override;
    void OnEnabled() override;
    void OnFrame() override;
    static constexpr int LateFrameOrder = 4;
    void OnLateFrame() override;

private:
    void CacheBasePose();
    void Apply();

    bool isPlaying = false;
    float t = 0, phaseA = 0, phaseB = 0, phaseC = 0;
    Vec3 chestScale{1, 1, 1}, chestPosition, headPosition;
    Vec3 chestScaling, chestVelocity, headVelocity;
};
