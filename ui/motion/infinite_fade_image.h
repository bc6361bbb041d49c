#pragma once
#include "engine/ui/graphic.h"
#include "ui/motion/looping_motion.h"

// A picture that fades and comes back.
class InfiniteFadeImage : public LoopingMotion {
public:
    Vec2 fadeRange{0.2f, 1};
    float duration = 1;

protected:
    Tween MakeLoop() override {
        Ref<Graphic> image = target->Get<Graphic>();
        image->SetAlpha(fadeRange.y);
        return Tweens::Between<float>(image, fadeRange.y, fadeRange.x, duration,
                                      [image](float a) { image->SetAlpha(a); })
            .Eased(Ease::InOutSine)
            .Repeated(Forever, Loop::ThereAndBack);
    }
};
