#pragma once
#include "engine/math/vector.h"

// A limb of two bones that reaches for a target: an arm that aims, a leg that steps. A
// target out of reach stretches it fully.
struct LimbPose {
    float upperAngle, lowerAngle;  // of each bone in the world, in degrees
    Vec2 joint, end;
};

// `bendsLeft` says to which side of the way from root to target the joint goes.
LimbPose SolveLimb(Vec2 root, float upperLength, float lowerLength, Vec2 target, bool bendsLeft);
