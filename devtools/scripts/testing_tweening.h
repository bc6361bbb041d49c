#pragma once
#include "ui/motion/tween_helpers.h"

// Sends something in waves from one place to another.
class TestingTweening : public Component {
public:
    Ref<SceneObject> obj, target1, target2;  // set by the scene
    float timeToMove = 2, amplitude = 2, wavesBla = 2;

    void OnStarted() override {
        obj->transform.SetPosition(target1->transform.Position());
        TweenHelpers::DOSineMoveTo(obj, target2->transform.Position(), timeToMove, amplitude, wavesBla);
    }
};
