#pragma once
#include "engine/motion/tween.h"
#include "engine/object/component.h"

// Pulls a unit's hands onto the grips of its weapon.
class UnitArmIK : public Component {
public:
    Ref<SceneObject> leftHand, rightHand, leftHandTarget, rightHandTarget;
    float ikStrength = 1;

    void EnableIK(bool instant);
    void DisableIK();

    // After the weapon has found its place.
    static constexpr int LateFrameOrder = 2;
    void OnLateFrame() override;

private:
    void BlendTo(float strength);

    Tween cachedTween;
};
