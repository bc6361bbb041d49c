#pragma once
#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/vector.h"

// A rotation in space. Most of the game only turns about z; panels and coins also flip
// about x and y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion AboutZ(float degrees) {
        float half = ToRadians(degrees) / 2;
        return {0, 0, std::sin(half), std::cos(half)};
    }
    // Turns about z first, then x, then y, each in degrees.
    static Quaternion Euler(Vec3 degrees) {
        float hx = ToRadians(degrees.x) / 2, hy = ToRadians(degrees.y) / 2;
        Quaternion aboutX{std::sin(hx), 0, 0, std::cos(hx)};
        Quaternion aboutY{0, std::sin(hy), 0, std::cos(hy)};
        return aboutY * aboutX * AboutZ(degrees.z);
    }

    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    // The turn about z, in degrees from -180 to 180.
    float AngleZ() const { return ToDegrees(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))); }

    friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
        // clang-format off
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
                a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
                a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
        // clang-format on
    }
    friend Vec3 operator*(Quaternion q, Vec3 v) {
        Vec3 axis{q.x, q.y, q.z};
        Vec3 t = Cross(axis, v) * 2;
        return v + t * q.w + Cross(axis, t);
    }
    friend constexpr bool operator==(Quaternion, Quaternion) = default;
};

// From one rotation to the other at an even pace, the nearer way round.
inline Quaternion Slerp(Quaternion a, Quaternion b, float t) {
    float likeness = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    float side = likeness < 0 ? -1 : 1;
    float angle = std::acos(std::min(likeness * side, 1.f)), sine = std::sin(angle);
    bool isTiny = sine < 1e-4f;
    float ofA = isTiny ? 1 - t : std::sin((1 - t) * angle) / sine;
    float ofB = (isTiny ? t : std::sin(t * angle) / sine) * side;
    return {a.x * ofA + b.x * ofB, a.y * ofA + b.y * ofB, a.z * ofA + b.z * ofB, a.w * ofA + b.w * ofB};
}
