/*
 * Small value types for geometry, with arithmetic that works part by part. The operators are
 * friends inside the structs, so a Vec2 beside a Vec3 turns into one and the Vec3 version is
 * chosen. The free functions below build on these operators. Nothing here checks its input except
 * Normalized, so dividing by zero follows the float rules and gives infinity or NaN.
 */
#pragma once
#include <cmath>
#include <compare>

// Points, directions and sizes. A Vec2 turns into a Vec3 by itself (z is 0); the way
// back is always written out, with XY().

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2() = default;
    constexpr Vec2(float x, float y) : x(x), y(y) {}

    // clang-format off
    constexpr Vec2& operator+=(Vec2 o) { x += o.x; y += o.y; return *this; }
    constexpr Vec2& operator-=(Vec2 o) { x -= o.x; y -= o.y; return *this; }
    constexpr Vec2& operator*=(float f) { x *= f; y *= f; return *this; }
    constexpr Vec2& operator/=(float f) { x /= f; y /= f; return *this; }
    // clang-format on

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vec2 operator*(float f, Vec2 a) { return {a.x * f, a.y * f}; }
    // Part by part, as for scaling a size; the product that gives one number is Dot.
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
    friend constexpr Vec2 operator/(Vec2 a, Vec2 b) { return {a.x / b.x, a.y / b.y}; }
    // Compares exactly, without tolerance: results of different calculations may differ in the
    // last bit.
    friend constexpr bool operator==(Vec2, Vec2) = default;

    float Length() const { return std::sqrt(x * x + y * y); }
    // Saves the root where lengths are merely compared; the other side must then be squared as
    // well.
    constexpr float LengthSquared() const { return x * x + y * y; }
    // A vector too short to have a reliable direction gives zero instead of a division by almost
    // nothing. Callers must expect a result of length 0.
    Vec2 Normalized() const {
        float l = Length();
        return l > 1e-5f ? *this / l : Vec2{};
    }
    // The direction a quarter turn to the left.
    constexpr Vec2 Left() const { return {-y, x}; }

    static constexpr Vec2 Zero() { return {0, 0}; }
    static constexpr Vec2 One() { return {1, 1}; }
    // The y axis points upwards, which also makes Left a turn against the clock.
    static constexpr Vec2 Up() { return {0, 1}; }
    static constexpr Vec2 Right() { return {1, 0}; }
};

constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
// Above 0 when b lies to the left of a, below 0 to the right, 0 when they are parallel: (1, 0) and
// (0, 1) give 1.
constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
// t may lie outside 0 to 1 and then goes past the ends: from 0 to 10, 1.2 gives 12.
constexpr Vec2 LerpUnclamped(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, since the silent step from Vec2 to Vec3 rests on this constructor.
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vec2 XY() const { return {x, y}; }

    // clang-format off
    constexpr Vec3& operator+=(Vec3 o) { x += o.x; y += o.y; z += o.z; return *this; }
    constexpr Vec3& operator-=(Vec3 o) { x -= o.x; y -= o.y; z -= o.z; return *this; }
    constexpr Vec3& operator*=(float f) { x *= f; y *= f; z *= f; return *this; }
    // clang-format on

    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vec3 operator*(float f, Vec3 a) { return a * f; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vec3 operator/(Vec3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    friend constexpr bool operator==(Vec3, Vec3) = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    // Same limit as for Vec2: up to a length of 1e-5 the result is zero.
    Vec3 Normalized() const {
        float l = Length();
        return l > 1e-5f ? *this / l : Vec3{};
    }

    static constexpr Vec3 Zero() { return {0, 0, 0}; }
    static constexpr Vec3 One() { return {1, 1, 1}; }
};

constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// Stands upright on both, and swapping them flips its sign: x by y gives z.
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
constexpr Vec3 LerpUnclamped(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

// Four numbers without arithmetic of their own; whoever uses them calculates part by part.
struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend constexpr bool operator==(Vec4, Vec4) = default;
};
