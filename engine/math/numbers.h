#pragma once
#include <algorithm>
#include <cmath>
#include <type_traits>

// Small sums that the whole game is full of. Rounding is half to even everywhere: 0.5
// gives 0, 1.5 gives 2.
inline float Round(float value) { return std::nearbyint(value); }
inline double Round(double value) { return std::nearbyint(value); }
inline int RoundToInt(double value) { return int(std::nearbyint(value)); }

constexpr float Clamp01(float value) { return std::clamp(value, 0.f, 1.f); }

constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
// Vectors and colours alike.
template <class T>
    requires std::is_class_v<T>
constexpr T Lerp(T a, T b, float t) {
    return LerpUnclamped(a, b, Clamp01(t));
}

// Where the value lies between the first two, found again between the last two. It may
// lie outside of both.
constexpr float Remap(float value, float fromLow, float fromHigh, float toLow, float toHigh) {
    return toLow + (value - fromLow) * (toHigh - toLow) / (fromHigh - fromLow);
}

// One step towards the target, which is never passed.
inline float MoveTowards(float current, float target, float longestStep) {
    float way = target - current;
    return std::abs(way) <= longestStep ? target : current + std::copysign(longestStep, way);
}
template <class T>
    requires std::is_class_v<T>
T MoveTowards(T current, T target, float longestStep) {
    float distance = (target - current).Length();
    return distance <= longestStep ? target : current + (target - current) * (longestStep / distance);
}

// Wraps the value into [0, length).
inline float Repeat(float value, float length) {
    float wrapped = value - std::floor(value / length) * length;
    return wrapped < length ? std::max(wrapped, 0.f) : 0;
}
// Runs from 0 to the length and back again.
inline float PingPong(float value, float length) { return length - std::abs(Repeat(value, 2 * length) - length); }

// The shorter way round from one direction to the other, in (-180, 180] degrees.
inline float DeltaAngle(float from, float to) {
    float turn = Repeat(to - from, 360);
    return turn > 180 ? turn - 360 : turn;
}
