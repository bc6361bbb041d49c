#pragma once
#include "engine/motion/sequence.h"
#include "ui/motion/callable_motion.h"

// Sweeps from the left to the right, rests out of sight, and sweeps again: a light over a
// button. It rests while the button can't be used.
class InfiniteMoveImage : public CallableMotion {
public:
    Vec2 xRange{-500, 500};
    float moveSpeed = 1;  // seconds for one sweep
    float pauseDuration = 2;

protected:
    Tween MakeLoop() override {
        SetX(xRange.x);
        auto sweep = Tweens::Between<float>(this, xRange.x, xRange.y, moveSpeed, [this](float x) { SetX(x); });
        return sweep.Eased(Ease::InOutSine).OnComplete([this] { loop = Rest(); });
    }

private:
    // In real time, as the light is out of sight.
    Tween Rest() {
        return Tweens::Call(this, pauseDuration, [this] { StartLoop(); }).InRealTime();
    }
    void SetX(float x) { target->SetAnchoredPosition({x, target->AnchoredPosition().y}); }
};
