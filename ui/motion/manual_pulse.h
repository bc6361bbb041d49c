#pragma once
#include "engine/motion/transform_tweens.h"

// Pulses when it is told to: a quest that is done, until its reward is fetched.
class ManualPulse : public Component {
public:
    Ref<SceneObject> target;  // the own object, if the scene names no other
    float startScale = 1, pulseScale = 1.2f, pulseDuration = 0.5f;
    Ease ease = Ease::InOutSine;
    bool resetScaleOnStop = true;

    // May be called every frame: a running pulse goes on undisturbed.
    void SetPulsing(bool enabled) { enabled ? StartPulse() : StopPulse(resetScaleOnStop); }
    void StartPulse() {
        if (pulse.IsRunning()) return;
        SetScale(startScale);
        pulse = Tweens::Scale(Target(), pulseScale, pulseDuration).Eased(ease).Repeated(Forever, Loop::ThereAndBack);
    }
    void StopPulse(bool resetScale) {
        pulse.Kill();
        if (resetScale) SetScale(startScale);
    }
    void SetScale(float uniformScale) { Target()->transform.SetLocalScale(Vec3::One() * uniformScale); }

    void OnDisabled() override { StopPulse(resetScaleOnStop); }

private:
    Ref<SceneObject> Target() const { return target ? target : Ref<SceneObject>(Object()); }

    Tween pulse;
};
