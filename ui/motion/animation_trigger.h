#pragma once
#include "engine/object/component.h"

// What animations call when they reach a certain moment: a chest has opened, something landed.
class AnimationTrigger : public Component {
public:
    Event<> OnTriggered, OnTriggered2;

    void Trigger() { OnTriggered(); }
    void Trigger2() { OnTriggered2(); }
    void PlayChestOpen();
    void PlayChestFall();
    void TinyVibration();
    void MediumVibration();
    void VictoryVibrate();
};
