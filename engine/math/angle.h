#pragma once
#include <numbers>

// Angles are degrees everywhere; radians exist only inside a formula.
constexpr float Pi = std::numbers::pi_v<float>;
constexpr float ToRadians(float degrees) { return degrees * (Pi / 180.f); }
constexpr float ToDegrees(float radians) { return radians * (180.f / Pi); }
