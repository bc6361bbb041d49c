#pragma once
#include "engine/motion/sequence.h"
#include "ui/motion/looping_motion.h"

// The hand of a clock: jumps a quarter further with each tick, in real time.
class ClockRotation : public LoopingMotion {
public:
    float tickInterval = 1, tickDuration = 0.12f, degreesPerTick = -90;

protected:
    Tween MakeLoop() override {
        Target()->transform.SetLocalAngle(0);
        Sequence sequence(this);
        for (int i = 0; i < 4; ++i) {
            sequence.Append(Tweens::Spin(Target(), {0, 0, degreesPerTick}, tickDuration).Eased(Ease::OutBack));
            if (tickInterval > tickDuration) sequence.Wait(tickInterval - tickDuration);
        }
        return sequence.Repeated(Forever).InRealTime();
    }
};
