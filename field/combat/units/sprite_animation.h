#pragma once
#include "engine/object/component.h"

// Shows its object's children one after another, like the frames of a film.
class SpriteAnimation : public Component {
public:
    float secondsPerFrame = 0.1f;
    int startFrame = 0;  // below 0 counts from the end

    void OnEnabled() override;
    void OnDisabled() override { playCoroutine.Stop(); }

private:
    void Show(int frame);
    Routine Play();

    RoutineHandle playCoroutine;
    int currentIndex = 0;
};
