#pragma once
#include "engine/motion/animator.h"

// Runs over a castle, stops, and opens its wings before it bursts.
class CockroachProjectile : public Component {
public:
    Ref<Animator> anim;  // "Move" and "OpenUp"

    void StopMovingAndDestroy();
    void OpenUp();

    void OnStarted() override;
};
