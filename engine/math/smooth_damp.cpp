/*
 * Moves numbers, vectors and rotations towards a target by one shared spring step. The overloads
 * for numbers and vectors hand straight over to Step; angles first get a target on the near side,
 * and rotations are damped as four separate numbers and then brought back to length 1. All memory
 * between calls is in the caller's velocity, so one velocity must stay with one moving value.
 */
#include "engine/math/smooth_damp.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"

namespace {

// These give plain numbers the same names as vectors have, so that Step is written once for all.
float Length(float value) { return std::abs(value); }
float Length(Vec2 value) { return value.Length(); }
float Length(Vec3 value) { return value.Length(); }
float Dot(float a, float b) { return a * b; }

// The critically damped spring, with its exponential replaced by a short polynomial that
// stays stable for any length of frame.
template <class T>
T Step(T current, T target, T& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    // A frame without time leaves the velocity as it was, so a pause does not break the movement.
    if (deltaTime <= 0) return current;
    smoothTime = std::max(smoothTime, 1e-4f);
    float stiffness = 2 / smoothTime;
    float x = stiffness * deltaTime;
    // Close to e^-x: for x = 1 it gives 1 / 2.715, about 0.368.
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);

    // A limited speed is a target that is never far away.
    T way = current - target;
    float longest = maxSpeed * smoothTime, length = Length(way);
    // A speed of 10 and a smooth time of 0.5 let the spring feel at most 5 units of distance.
    // Without a limit `longest` is infinite and this is skipped.
    if (length > longest) way = way * (longest / length);
    T aim = current - way;

    T push = (velocity + way * stiffness) * deltaTime;
    velocity = (velocity - push * stiffness) * decay;
    T next = aim + (way + push) * decay;

    // Measured against the real target, not the shortened aim. From 0 to 10, a next value of 10.2
    // gives 10 * 0.2 > 0, so it stops at 10 with no speed left.
    bool hasPassed = Dot(target - current, next - target) > 0;
    if (!hasPassed) return next;
    velocity = T{};
    return target;
}

}  // namespace

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    return Step(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    // From 350 to 10 the spring runs towards 370. The result is not wrapped back, so it may leave
    // the range the caller began in.
    return Step(current, current + DeltaAngle(current, target), velocity, smoothTime, deltaTime, maxSpeed);
}

Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    return Step(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}

Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float deltaTime, float maxSpeed) {
    return Step(current, target, velocity, smoothTime, deltaTime, maxSpeed);
}

Quaternion SmoothDamp(Quaternion current, Quaternion target, Vec4& velocity, float smoothTime, float deltaTime) {
    if (deltaTime <= 0) return current;
    // A rotation and its negative are the same turn: take the one on our side.
    float side = current.x * target.x + current.y * target.y + current.z * target.z + current.w * target.w;
    float sign = side > 0 ? 1 : -1;
    auto damp = [&](float from, float to, float& speed) {
        return SmoothDamp(from, to * sign, speed, smoothTime, deltaTime);
    };
    Vec4 next{damp(current.x, target.x, velocity.x), damp(current.y, target.y, velocity.y),
              damp(current.z, target.z, velocity.z), damp(current.w, target.w, velocity.w)};

    float length = std::sqrt(next.x * next.x + next.y * next.y + next.z * next.z + next.w * next.w);
    // Nearly opposite parts can cancel out, and nothing so short can be scaled to length 1.
    if (length <= 1e-5f) return target;
    next = {next.x / length, next.y / length, next.z / length, next.w / length};

    // What points away from the sphere of rotations would only build up.
    float outwards = next.x * velocity.x + next.y * velocity.y + next.z * velocity.z + next.w * velocity.w;
    velocity = {velocity.x - next.x * outwards, velocity.y - next.y * outwards, velocity.z - next.z * outwards,
                velocity.w - next.w * outwards};
    return {next.x, next.y, next.z, next.w};
}
