#pragma once
#include <limits>

#include "engine/math/quaternion.h"
#include "engine/math/vector.h"

constexpr float NoSpeedLimit = std::numeric_limits<float>::infinity();

// Smooth following: each call moves the current value a step towards its target, like a
// spring that is damped just enough never to swing past. `velocity` is the state between
// the calls, starts at zero and belongs to the caller; `smoothTime` is about how long the
// value lags behind its target.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = NoSpeedLimit);
// Degrees, the shorter way round.
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime,
                      float maxSpeed = NoSpeedLimit);
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime,
                float maxSpeed = NoSpeedLimit);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float deltaTime,
                float maxSpeed = NoSpeedLimit);
// The nearer way to turn.
Quaternion SmoothDamp(Quaternion current, Quaternion target, Vec4& velocity, float smoothTime, float deltaTime);
