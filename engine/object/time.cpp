#include "engine/object/time.h"

#include <algorithm>
#include <cmath>

void Time::SetScale(float newScale) { scale = std::max(newScale, 0.f); }

int Time::PartsOf(double realSeconds) {
    double gameSeconds = std::min<double>(realSeconds, LongestDelta) * scale;
    return std::max(1, int(std::ceil(gameSeconds / LongestDelta - 1e-6)));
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
    now = unscaledNow = physicsNow = 0;
    frame = 0;
}
