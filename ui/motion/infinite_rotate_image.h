#pragma once
#include "engine/motion/sequence.h"
#include "ui/motion/looping_motion.h"

// Turns without end, also while the game stands still: to and fro with a rest at each side,
// evenly like a pendulum, or round and round.
class InfiniteRotateImage : public LoopingMotion {
public:
    enum class RotationMode { Oscillate, Swing, Spin };
    RotationMode rotationMode = RotationMode::Oscillate;
    float rotationAngle = 10;  // degrees, for a spin in each second
    float rotationDuration = 0.1f, pauseDuration = 0.1f;
    bool waitForPermission = false;  // begins only when it is told to
    bool applyOffset = false;
    float zOffset = 0;

    void OnEnabled() override {
        if (!waitForPermission) StartRotation();
    }
    void StartRotation() { StartLoop(); }
    void StopRotation() { StopLoop(); }
    void StopRotation(float returnRotationToZ) {
        StopLoop();
        if (!target) target = Get<UiRect>();
        if (target) target->Place().SetLocalAngle(returnRotationToZ);
    }

protected:
    Tween MakeLoop() override;
};
