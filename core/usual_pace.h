#pragma once
#include "engine/base/class_state.h"

// How fast the game runs when nobody wants it otherwise.
struct UsualPace {
    static inline ClassState<bool> isHurried;  // a developer's wish, which lasts until the game is closed
    static float TimeScale() { return *isHurried ? 7 : 1; }
};
