/*
 * Answers questions about convex polygons and circles, such as the nearest point, overlap and the
 * first touch of a moving circle, and cuts other polygons into convex pieces. The tests rely on
 * counterclockwise corners: a left turn is positive, and the outward normal of a side is its left
 * one negated. ClosestPoint also decides overlaps with circles and whether a sweep begins in
 * touch. ConvexPieces puts the corners in order, cuts off triangles and joins neighbours again
 * where the result stays convex.
 */
#include "engine/physics/convex.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/math/angle.h"

namespace {

using Polygon = std::vector<Vec2>;

// Twice the signed area of the triangle, positive for a left turn: (0, 0), (1, 0), (0, 1) gives 1.
// It is worked out in double because its sign, and even an exact 0, decides what happens to a
// corner.
double Turn(Vec2 a, Vec2 b, Vec2 c) {
    return (double(b.x) - a.x) * (double(c.y) - a.y) - (double(b.y) - a.y) * (double(c.x) - a.x);
}

Vec2 ClosestOnLine(Vec2 a, Vec2 b, Vec2 point) {
    Vec2 line = b - a;
    float length = line.LengthSquared();
    // The length is squared here, which makes the quotient a share of the line from 0 to 1. A line
    // without length would divide by zero, so its start is the answer.
    return length > 0 ? a + line * std::clamp(Dot(point - a, line) / length, 0.f, 1.f) : a;
}

struct Span {
    float low = std::numeric_limits<float>::max(), high = std::numeric_limits<float>::lowest();
};

Span Along(Vec2 axis, const Convex& shape) {
    Span span;
    for (Vec2 corner : shape.corners) {
        // The span starts out inside out, so the first corner sets both ends.
        span.low = std::min(span.low, Dot(axis, corner) - shape.radius);
        span.high = std::max(span.high, Dot(axis, corner) + shape.radius);
    }
    return span;
}

// Two convex polygons that are apart have a gap along the normal of a side of one of them, so
// Overlaps has to ask both ways round. Spans that just touch don't count as a gap.
bool IsApartAlongSides(const Convex& of, const Convex& other) {
    for (size_t i = 0; i < of.corners.size(); ++i) {
        Vec2 outward = -(of.corners[(i + 1) % of.corners.size()] - of.corners[i]).Left().Normalized();
        if (Along(outward, other).low > Along(outward, of).high) return true;
    }
    return false;
}

// How far a ray goes until it enters the circle; nothing if it doesn't.
std::optional<float> WayToCircle(Vec2 from, Vec2 direction, Vec2 centre, float radius) {
    Vec2 offset = from - centre;
    // The direction has length 1. Along is negative while the centre lies ahead, and rest is the
    // squared distance of the centre from the ray's line. From (-3, 0) towards a circle of radius
    // 1 at the origin, along is -3 and rest is 0, so the way is 2.
    float along = Dot(offset, direction), rest = offset.LengthSquared() - along * along;
    if (along > 0 || rest > radius * radius) return {};
    return std::max(-along - std::sqrt(radius * radius - rest), 0.f);
}

bool IsConvex(const Polygon& polygon) {
    for (size_t i = 0, n = polygon.size(); i < n; ++i)
        if (Turn(polygon[i], polygon[(i + 1) % n], polygon[(i + 2) % n]) <= 0) return false;
    return true;
}

bool IsEar(const Polygon& polygon, size_t i) {
    size_t n = polygon.size();
    Vec2 a = polygon[(i + n - 1) % n], b = polygon[i], c = polygon[(i + 1) % n];
    if (Turn(a, b, c) <= 0) return false;
    return std::none_of(polygon.begin(), polygon.end(), [&](Vec2 p) {
        // Corners are compared by value, so a second corner at the same place as one of the ear's
        // doesn't block it. One on the edge of the triangle does.
        return p != a && p != b && p != c && Turn(a, b, p) >= 0 && Turn(b, c, p) >= 0 && Turn(c, a, p) >= 0;
    });
}

std::vector<Polygon> Triangles(Polygon polygon) {
    std::vector<Polygon> triangles;
    while (polygon.size() > 2) {
        size_t n = polygon.size(), ear = 0;
        // Doubled corners are flat as well. They go without leaving a triangle, and each round
        // takes one corner away, so the loop ends.
        auto isFlat = [&](size_t i) { return Turn(polygon[(i + n - 1) % n], polygon[i], polygon[(i + 1) % n]) == 0; };
        while (ear < n && !isFlat(ear) && !IsEar(polygon, ear)) ++ear;
        if (ear == n) break;  // crosses itself: the rest has no inside
        if (!isFlat(ear)) triangles.push_back({polygon[(ear + n - 1) % n], polygon[ear], polygon[(ear + 1) % n]});
        polygon.erase(polygon.begin() + long(ear));
    }
    return triangles;
}

// The polygon that two make when they share a side and the whole stays convex.
std::optional<Polygon> Joined(const Polygon& a, const Polygon& b) {
    // The two shared corners count once: two triangles make four corners.
    if (a.size() + b.size() - 2 > Convex::MostCorners) return {};
    for (size_t i = 0; i < a.size(); ++i)
        for (size_t j = 0; j < b.size(); ++j) {
            // Both run counterclockwise, so they pass along the shared side in opposite
            // directions.
            if (a[i] != b[(j + 1) % b.size()] || a[(i + 1) % a.size()] != b[j]) continue;
            Polygon joined;
            // Goes round a from the end of the shared side to its start, then adds b's corners
            // without the two that are shared.
            for (size_t k = 1; k <= a.size(); ++k) joined.push_back(a[(i + k) % a.size()]);
            for (size_t k = 2; k < b.size(); ++k) joined.push_back(b[(j + k) % b.size()]);
            if (IsConvex(joined)) return joined;
            return {};
        }
    return {};
}

}  // namespace

Convex Convex::Box(Vec2 centre, Vec2 size, float angle) {
    Vec2 right = Vec2{std::cos(ToRadians(angle)), std::sin(ToRadians(angle))} * (size.x / 2);
    Vec2 up = Vec2{-std::sin(ToRadians(angle)), std::cos(ToRadians(angle))} * (size.y / 2);
    return {{centre - right - up, centre + right - up, centre + right + up, centre - right + up}};
}

Vec2 Convex::ClosestPoint(Vec2 point) const {
    if (corners.size() == 1) {
        Vec2 offset = point - corners[0];
        float distance = offset.Length();
        // The distance is greater than the radius here, so it can't be zero.
        return distance <= radius ? point : corners[0] + offset * (radius / distance);
    }
    bool isInside = true;
    float nearest = std::numeric_limits<float>::max();
    Vec2 closest;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
        // Sides that have the point on their inner side can't hold the nearest one. If that is so
        // for all of them, the point is inside.
        if (Cross(b - a, point - a) >= 0) continue;
        isInside = false;
        Vec2 candidate = ClosestOnLine(a, b, point);
        float distance = (candidate - point).LengthSquared();
        if (distance < nearest) nearest = distance, closest = candidate;
    }
    return isInside ? point : closest;
}

bool Convex::Overlaps(const Convex& other) const {
    if (corners.size() == 1) return Distance(other.ClosestPoint(corners[0]), corners[0]) <= radius;
    if (other.corners.size() == 1) return other.Overlaps(*this);
    return !IsApartAlongSides(*this, other) && !IsApartAlongSides(other, *this);
}

Rect Convex::Bounds() const {
    Span x = Along({1, 0}, *this), y = Along({0, 1}, *this);
    return Rect::FromCorners({x.low, y.low}, {x.high, y.high});
}

std::optional<Convex::Hit> Convex::Sweep(Vec2 from, Vec2 direction, float length, float sweptRadius) const {
    Vec2 closest = ClosestPoint(from);
    if (Distance(closest, from) <= sweptRadius) return Hit{0, closest, (from - closest).Normalized()};

    // The shape grown by the radius: its sides, moved outward, and a circle at each corner.
    float way = std::numeric_limits<float>::max();
    float grown = radius + sweptRadius;
    for (size_t i = 0; i < corners.size(); ++i) {
        // A plain ray against a polygon has nothing to grow by, so the sides alone decide.
        if (auto found = grown > 0 ? WayToCircle(from, direction, corners[i], grown) : std::nullopt)
            way = std::min(way, *found);
        if (corners.size() == 1) break;
        Vec2 side = corners[(i + 1) % corners.size()] - corners[i], outward = -side.Left().Normalized();
        float approach = -Dot(direction, outward);
        if (approach <= 0) continue;
        // A circle of radius 0.5 falling from y = 3 onto a side at y = 1 goes (2 - 0.5) / 1 = 1.5.
        // Sides that it moves along or away from were passed over above.
        float distance = (Dot(from - corners[i], outward) - grown) / approach;
        float along = Dot(from + direction * distance - corners[i], side);
        // Along is scaled by the side's length, hence the squared length as its limit. Past the
        // ends of the side the corner circles count instead.
        if (distance >= 0 && along >= 0 && along <= side.LengthSquared()) way = std::min(way, distance);
    }
    if (way > length) return {};
    Vec2 centre = from + direction * way;
    if (sweptRadius > 0 || corners.size() == 1) {
        Vec2 touch = ClosestPoint(centre);
        // A ray ends on the circle itself, where centre and touch coincide and give no direction,
        // so the normal is taken from the circle's middle.
        Vec2 away = corners.size() == 1 ? centre - corners[0] : centre - touch;
        return Hit{way, touch, away.Normalized()};
    }
    // A ray's end lies on a side; the normal is that of the side it faces most.
    Hit hit{way, centre, -direction};
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; i < corners.size(); ++i) {
        Vec2 a = corners[i], b = corners[(i + 1) % corners.size()], outward = -(b - a).Left().Normalized();
        float distance = Distance(ClosestOnLine(a, b, centre), centre);
        if (Dot(direction, outward) < 0 && distance < nearest) nearest = distance, hit.normal = outward;
    }
    return hit;
}

std::vector<Convex> ConvexPieces(Polygon polygon) {
    double area = 0;
    // Sums a fan of triangles from the first corner. A negative sum means clockwise, and then no
    // corner of a convex polygon would pass as a left turn.
    for (size_t i = 1; i + 1 < polygon.size(); ++i) area += Turn(polygon[0], polygon[i], polygon[i + 1]);
    if (area < 0) std::reverse(polygon.begin(), polygon.end());

    std::vector<Polygon> pieces;
    if (polygon.size() >= 3 && polygon.size() <= Convex::MostCorners && IsConvex(polygon))
        pieces = {std::move(polygon)};
    else
        pieces = Triangles(std::move(polygon));
    for (size_t i = 0; i < pieces.size(); ++i)
        for (size_t j = i + 1; j < pieces.size();) {
            if (auto joined = Joined(pieces[i], pieces[j])) {
                pieces[i] = std::move(*joined);
                pieces.erase(pieces.begin() + long(j));
                // The grown piece may now share a side with one that was refused before, so the
                // search starts over.
                j = i + 1;
            } else {
                ++j;
            }
        }
    std::vector<Convex> convex;
    for (Polygon& piece : pieces) convex.push_back({std::move(piece)});
    return convex;
}
