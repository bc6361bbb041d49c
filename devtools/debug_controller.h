#pragma once
#include "engine/object/time.h"

// Switches for developers. They last until the game is closed.
class DebugController {
public:
    static inline bool isSpeedUp = false;

    // At which the game runs when nobody wants it otherwise.
    static float UsualTimeScale() { return isSpeedUp ? 7 : 1; }
    static void ToggleSpeedUp() {
        isSpeedUp = !isSpeedUp;
        Time::SetScale(UsualTimeScale());
    }
};
