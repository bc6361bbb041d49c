#pragma once
#include "engine/motion/ease.h"
#include "engine/physics/physics.h"

// Hangs where a poison ball burst, and hurts the units around it whenever the turn of its side ends.
class PoisonCloud : public Component {
public:
    int life = 2;  // ticks left
    float radius = 2.5f;
    float damagePerTick = 5;
    LayerMask enemyLayers = 0;

    void Tick();
    void ScaleDownAndDestroy(float duration, Ease ease);
};
