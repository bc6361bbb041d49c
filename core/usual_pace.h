#pragma once

// How fast the game runs when nobody wants it otherwise.
struct UsualPace {
    static inline bool isHurried = false;  // a developer's wish, which lasts until the game is closed
    static float TimeScale() { return isHurried ? 7 : 1; }
};
