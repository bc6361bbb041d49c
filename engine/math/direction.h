#pragma once
#include "engine/math/quaternion.h"

// Directions and their angles: 0 is to the right, 90 is up.
inline float AngleOf(Vec2 direction) { return ToDegrees(std::atan2(direction.y, direction.x)); }
inline Vec2 Turned(Vec2 direction, float degrees) { return (Quaternion::AboutZ(degrees) * Vec3(direction)).XY(); }
