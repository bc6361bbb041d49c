#pragma once
#include "engine/motion/sequence.h"
#include "ui/motion/looping_motion.h"

// Rattles now and then, like a present that wants to be opened.
class ShakeRectRotationLoop : public LoopingMotion {
public:
    float shakeDuration = 0.25f, shakeStrengthZ = 15;
    int vibrato = 20;
    float randomness = 90, waitBetweenShakes = 1.5f;

protected:
    Tween MakeLoop() override {
        Sequence sequence(this);
        sequence.Append(Tweens::ShakeRotation(Target(), shakeStrengthZ, shakeDuration, vibrato, randomness))
            .Wait(waitBetweenShakes);
        return sequence.Repeated(Forever);
    }
};
