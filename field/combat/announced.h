#pragma once
#include <utility>

#include "field/battle/battle_controller.h"

// The battle waits for every projectile that it was told of. Those that never come, whatever the reason, are given
// back.
class Announced {
public:
    explicit Announced(int amount) : left(amount) {}
    Announced(const Announced&) = delete;
    ~Announced() {
        for (auto battle = BattleController::Instance(); battle && left > 0; --left) battle->ProjectileDestroyed();
    }
    void Take() { --left; }
    // Somebody else answers for them from now on.
    void HandOver() { left = 0; }

private:
    int left;
};
