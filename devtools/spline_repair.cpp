#include "devtools/spline_repair.h"

#include <algorithm>
#include <limits>

#include "engine/math/numbers.h"
#include "engine/math/quaternion.h"

namespace {

constexpr float tiny = std::numeric_limits<float>::min();
constexpr float handleShare = 0.33f;  // of the way to the neighbour

float CosineOf(float degrees) { return std::cos(ToRadians(degrees)); }
float CosineBetween(Vec2 a, Vec2 b) { return Dot(a, b) / (a.Length() * b.Length()); }
Vec2 PlaceOf(const Spline& line, int point) { return line.Point(point).position.XY(); }

Vec2 Tamed(Vec2 handle, Vec2 way, float longest) {
    constexpr float widest = 5;  // degrees from the way
    const float length = std::min(handle.Length(), longest);
    if (length < tiny) return {};
    if (CosineBetween(handle, way) >= CosineOf(widest)) return handle.Normalized() * length;
    const float turn = Cross(way, handle) >= 0 ? widest : -widest;
    return (Quaternion::AboutZ(turn) * Vec3(way)).XY() * length;
}

}  // namespace

void SplineRepair::CullSpikesAndEscapes(Spline& line, int first, int last) {
    for (int i = std::max(0, first - 1); i <= std::min(last + 1, line.Count() - 2); ++i) {
        SplinePoint from = line.Point(i), to = line.Point(i + 1);
        const Vec2 way = (to.position - from.position).XY();
        if (way.Length() < tiny) continue;
        const float longest = way.Length() * handleShare;
        from.right = Tamed(from.right, way.Normalized(), longest);
        to.left = Tamed(to.left, -way.Normalized(), longest);
        line.Set(i, from);
        line.Set(i + 1, to);
    }
}

void SplineRepair::SoftenTinyFlatSegments(Spline& line, int first, int last) {
    constexpr float nearest = 0.9f, straight = 135, pull = 0.7f, leastPull = 0.05f;
    for (int i = std::max(1, first); i <= std::min(last, line.Count() - 2); ++i) {
        SplinePoint point = line.Point(i);
        const Vec2 before = PlaceOf(line, i - 1) - point.position.XY(),
                   after = PlaceOf(line, i + 1) - point.position.XY();
        const float shorter = std::min(before.Length(), after.Length());
        if (shorter > nearest || shorter < tiny || CosineBetween(before, after) < CosineOf(straight)) continue;
        const Vec2 between = before / before.Length() + after / after.Length();
        const Vec2 inwards = between == Vec2() ? Vec2(0, -1) : between.Normalized();
        point.position += inwards * std::max(leastPull, pull * shorter);
        point.mode = SplinePoint::Tangents::Continuous;
        point.left = before.Normalized() * (handleShare * shorter);
        point.right = after.Normalized() * (handleShare * shorter);
        line.Set(i, point);
    }
}

void SplineRepair::Smooth3PointSpikes(Spline& line, int first, int last) {
    constexpr float shortest = 1e-4f, even = 140, leastHeight = 0.1f;
    for (int i = std::max(1, first); i <= std::min(last, line.Count() - 2); ++i) {
        SplinePoint point = line.Point(i);
        const Vec2 here = point.position.XY(), before = PlaceOf(line, i - 1), after = PlaceOf(line, i + 1);
        const float toBefore = Distance(here, before), toAfter = Distance(here, after);
        if (std::min(toBefore, toAfter) < shortest || CosineBetween(before - here, after - here) > CosineOf(even))
            continue;
        if (std::abs(Cross((after - before).Normalized(), here - before)) < leastHeight) continue;
        const Vec2 moved = Lerp(here, (before + after) / 2, 0.5f);
        point.position = Vec3(moved, point.position.z);
        point.mode = SplinePoint::Tangents::Continuous;
        point.left = (before - moved).Normalized() * (handleShare * toBefore);
        point.right = (after - moved).Normalized() * (handleShare * toAfter);
        line.Set(i, point);
    }
}

void SplineRepair::PruneRedundantPoints(Spline& line, float widestAngle, float farthestNeighbour) {
    for (int i = 1; i < line.Count() - 1;) {
        const Vec2 here = PlaceOf(line, i), before = PlaceOf(line, i - 1) - here, after = PlaceOf(line, i + 1) - here;
        const float nearer = std::min(before.Length(), after.Length());
        const float farther = std::max(before.Length(), after.Length());
        if (nearer > tiny && farther <= farthestNeighbour && CosineBetween(before, after) >= CosineOf(widestAngle))
            line.Remove(i);
        else
            ++i;
    }
}
