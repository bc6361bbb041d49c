#pragma once
#include <optional>
#include <vector>

#include "engine/math/rect.h"
#include "engine/math/vector.h"

// The solid that colliders are made of: a convex polygon, counterclockwise, or a circle,
// which is a single corner with a radius.
struct Convex {
    static constexpr int MostCorners = 8;

    std::vector<Vec2> corners;
    float radius = 0;

    static Convex Circle(Vec2 centre, float radius) { return {{centre}, radius}; }
    static Convex Box(Vec2 centre, Vec2 size, float angle = 0);

    bool Contains(Vec2 point) const { return ClosestPoint(point) == point; }
    // A point inside is its own closest point.
    Vec2 ClosestPoint(Vec2 point) const;
    bool Overlaps(const Convex& other) const;
    Rect Bounds() const;

    struct Hit {
        float distance = 0;
        Vec2 point, normal;
    };
    // The first touch of a circle that moves along a direction of length 1; a radius of 0 is
    // a ray. One that begins inside hits at distance 0.
    std::optional<Hit> Sweep(Vec2 from, Vec2 direction, float length, float sweptRadius = 0) const;
};

// Splits a polygon without crossings into few convex ones.
std::vector<Convex> ConvexPieces(std::vector<Vec2> polygon);
