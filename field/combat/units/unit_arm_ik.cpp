#include "field/combat/units/unit_arm_ik.h"

#include <algorithm>

void UnitArmIK::EnableIK(bool instant) {
    cachedTween.Kill();
    if (instant)
        ikStrength = 1;
    else
        BlendTo(1);
}

void UnitArmIK::DisableIK() {
    cachedTween.Kill();
    BlendTo(0);
}

void UnitArmIK::BlendTo(float strength) { cachedTween = Tweens::To(this, &UnitArmIK::ikStrength, strength, 0.3f); }

void UnitArmIK::OnLateFrame() {
    if (!leftHand || !rightHand || !leftHandTarget || !rightHandTarget) return;
    float strength = std::min(ikStrength, 1.f);
    if (strength <= 0) return;
    for (auto [hand, grip] : {std::pair(leftHand, leftHandTarget), std::pair(rightHand, rightHandTarget)})
        hand->transform.SetPosition(LerpUnclamped(hand->transform.Position(), grip->transform.Position(), strength));
}
