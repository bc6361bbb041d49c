#pragma once
#include "engine/object/component.h"

// Taps make the game run faster for a while: each by half its speed, up to three times.
class SpeedUpHandler : public Component {
public:
    float step = 0.5f, maxScale = 3;

    void SpeedUpProcess();
    // Nothing, unless somebody has tapped: the speed may be another one for other reasons.
    void ResetTimeScale();

    void OnDisabled() override { ResetTimeScale(); }

private:
    Routine Decay(float from);
    void EndSpeedUp();

    float targetTimeScale = 1;
    RoutineHandle decayRoutine;
};
