#pragma once
#include "ui/motion/callable_motion.h"

// Breathes: grows a little and shrinks again, without end.
class InfinitePulse : public CallableMotion {
public:
    float startScale = 1, pulseScale = 1.2f, pulseDuration = 0.5f;

protected:
    Tween MakeLoop() override {
        Target()->transform.SetLocalScale(Vec3::One() * startScale);
        return Tweens::Scale(Target(), pulseScale, pulseDuration)
            .Eased(Ease::InOutSine)
            .Repeated(Forever, Loop::ThereAndBack);
    }
};
