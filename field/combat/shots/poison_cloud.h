#pragma once
#include "core/global_events.h"
#include "engine/motion/ease.h"
#include "engine/physics/physics.h"

class Projectile;

// Hangs where a poison ball burst, and hurts the units around it whenever the turn of its side ends.
class PoisonCloud : public Component {
public:
    int life = 2;  // ticks left
    float radius = 2.5f;
    float damagePerTick = 5;
    LayerMask enemyLayers = 0;

    // Where a projectile has ended, as strong as that was, and on the castle that it struck. It hurts the units of this
    // side, whose turn it may be by now. None without a battle.
    static Ref<PoisonCloud> Leave(const Ref<SceneObject>& prefab, const Projectile& projectile, PlayingSide victim,
                                  bool hasHitCastle);

    void Tick();
    void ScaleDownAndDestroy(float duration, Ease ease);
};
