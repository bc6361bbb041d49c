#pragma once
#include "engine/object/component.h"

class Label;
class Slider;

// Counts down how long the player may still wait before a drone fires by itself.
class LaserManTimer : public Component {
public:
    static inline Ref<LaserManTimer> Instance;

    // Set by the scene.
    Ref<SceneObject> panel;
    Ref<Slider> slider;
    Ref<Label> timerText;

    bool initialized = false;
    float timeTarget = 0, timeTargetFactor = 0;

    void Init(float seconds);
    void StopTimer();
    void UpdateVisual();

    void OnWoken() override { Instance = this; }
    void OnFrame() override;
};
