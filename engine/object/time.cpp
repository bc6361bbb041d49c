#include "engine/object/time.h"

#include <algorithm>
#include <cmath>
#include <utility>

void Time::SetScale(float newScale) { scale = std::max(newScale, 0.f); }

int Time::PartsOf(double realSeconds) {
    // Much longer than the one before: a hiccup, or the computer has slept for days. That is over at once.
    if (realSeconds > std::max<double>(LongestDelta, 2 * std::exchange(lastFrame, realSeconds))) return 1;
    // At high speed a slow frame counts as a short one: with even more parts it would only become slower.
    const float most = std::max(LongestDelta * scale, LongestFrame);
    return std::max(1, int(std::ceil(std::min<double>(realSeconds * scale, most) / LongestDelta - 1e-6)));
}

void Time::Advance(double realSeconds) {
    ++frame;
    unscaledDelta = float(realSeconds);
    unscaledNow += realSeconds;
    delta = float(std::min<double>(realSeconds * scale, LongestDelta));
    now += delta;
}

bool Time::TakePhysicsStep() {
    if (now - physicsNow < PhysicsStep - 1e-7) return false;
    physicsNow += PhysicsStep;
    return true;
}

void Time::Reset() {
    scale = 1;
    delta = unscaledDelta = 0;
    now = unscaledNow = physicsNow = lastFrame = 0;
    frame = 0;
}
