#pragma once
#include "engine/math/vector.h"

// How to throw something so that it lands where it should: no drag, gravity pulls down.
// Gravity is given as a magnitude; 0 or less means that of the world. There are two ways to
// most targets, a flat one and a high one. Every operation says whether there is a way at all,
// and gives zeros if not.
namespace Ballistics {

bool SolveArcAtFixedSpeed(Vec3 origin, Vec3 target, float speed, bool highArc, Vec3& velocity, float gravity);
// The same for things that fall upwards.
bool SolveArcAtFixedSpeedReversible(Vec3 origin, Vec3 target, float speed, bool highArc, Vec3& velocity,
                                    float gravityMag, bool reverseGravity);
// As slowly as possible, but not slower than `speed`.
bool SolveBallisticArc(Vec3 origin, Vec3 target, bool highArc, Vec3& velocity, float speed, float gravity);
bool SolveBallisticArcsMinSpeed(Vec3 origin, Vec3 target, Vec3& velocityLow, Vec3& velocityHigh, float gravity);
// The flattest of all whole degrees that needs a speed between the two.
bool TryGetLaunchData(Vec2 start, Vec2 end, float minSpeed, float maxSpeed, float gravity, Vec2& dir, float& speed,
                      bool preferHighArc = false);
bool TryGetLaunchDirections(Vec2 start, Vec2 end, float speed, float gravityMag, Vec2& dirLow, Vec2& dirHigh);

}  // namespace Ballistics
