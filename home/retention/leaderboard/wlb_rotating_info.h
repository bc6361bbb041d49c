#pragma once
#include "engine/motion/tween.h"
#include "engine/object/component.h"

// A badge that turns about its upright axis again and again. When it is seen edge-on, it can
// change what is written on it.
class WLBRotatingInfo : public Component {
public:
    Ref<SceneObject> target;  // the own object, unless another is set
    float startDelay = 1, interval = 3, rotateDuration = 0.4f;
    Event<> OnFullyFlipped;

    Event<>& StartSequence();
    void KillSequence();

    void OnDisabled() override { KillSequence(); }

private:
    void Turn(float degrees);

    Tween sequence;
};
