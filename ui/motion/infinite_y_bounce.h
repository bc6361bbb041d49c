#pragma once
#include "ui/motion/callable_motion.h"

// Hops up and down, like an arrow that says "here".
class InfiniteYBounce : public CallableMotion {
public:
    float startY = 1, targetY = 1.2f, bounceDuration = 0.5f;

protected:
    Tween MakeLoop() override {
        SetY(startY);
        return Tweens::Between<float>(target, startY, targetY, bounceDuration, [this](float y) { SetY(y); })
            .OwnedBy(this)
            .Eased(Ease::InQuad)
            .Repeated(Forever, Loop::ThereAndBack);
    }

private:
    void SetY(float y) { target->SetAnchoredPosition({target->AnchoredPosition().x, y}); }
};
