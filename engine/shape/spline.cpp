#include "engine/shape/spline.h"

#include <algorithm>
#include <cmath>

void Spline::Insert(int index, SplinePoint point) {
    points.insert(points.begin() + std::clamp(index, 0, Count()), point);
}

void Spline::Set(int index, SplinePoint point) { points.at(index) = point; }

void Spline::Remove(int index) {
    (void)points.at(index);  // throws where there is none
    points.erase(points.begin() + index);
}

void Spline::Smooth(int index) {
    SplinePoint& point = points.at(index);
    bool hasBefore = index > 0 || isClosed, hasAfter = index + 1 < Count() || isClosed;
    Vec2 here = point.position.XY();
    Vec2 before = hasBefore ? points[(index + Count() - 1) % Count()].position.XY() : here;
    Vec2 after = hasAfter ? points[(index + 1) % Count()].position.XY() : here;
    Vec2 along = (after - before).Normalized();
    point.mode = SplinePoint::Tangents::Continuous;
    point.left = along * (-Distance(here, before) / 3);
    point.right = along * (Distance(here, after) / 3);
}

int Spline::SegmentCount() const {
    if (Count() < 2) return 0;
    return isClosed ? Count() : Count() - 1;
}

Spline::Curve Spline::CurveOf(int segment) const {
    const SplinePoint& a = points.at(segment);
    const SplinePoint& b = points[(segment + 1) % Count()];
    Vec2 from = a.position.XY(), to = b.position.XY(), third = (to - from) / 3;
    bool isStraightOut = a.mode == SplinePoint::Tangents::Linear;
    bool isStraightIn = b.mode == SplinePoint::Tangents::Linear;
    return {from, from + (isStraightOut ? third : a.right), to + (isStraightIn ? -third : b.left), to};
}

int Spline::SegmentAt(float x) const {
    auto isBefore = [](float x, const SplinePoint& point) { return x < point.position.x; };
    const auto next = std::upper_bound(points.begin(), points.end(), x, isBefore);
    return std::min(std::max(int(next - points.begin()) - 1, 0), Count() - 2);
}

float Spline::HeightAt(float x) const {
    const int segment = SegmentAt(x);
    if (segment < 0) return points.empty() ? 0 : points[0].position.y;
    const Vec3 from = points[size_t(segment)].position, to = points[size_t(segment) + 1].position;
    const float t = to.x > from.x ? std::clamp((x - from.x) / (to.x - from.x), 0.f, 1.f) : 0;
    return from.y + (to.y - from.y) * t;
}

Vec2 Spline::At(int segment, float t) const {
    Curve c = CurveOf(segment);
    float s = 1 - t;
    return c.from * (s * s * s) + c.out * (3 * s * s * t) + c.in * (3 * s * t * t) + c.to * (t * t * t);
}

Vec2 Spline::DirectionAt(int segment, float t) const {
    Curve c = CurveOf(segment);
    float s = 1 - t;
    Vec2 slope = (c.out - c.from) * (s * s) + (c.in - c.out) * (2 * s * t) + (c.to - c.in) * (t * t);
    return slope.LengthSquared() > 1e-8f ? slope.Normalized() : (c.to - c.from).Normalized();
}

// How many straight pieces stray no farther from the curve than the tolerance.
int Spline::PiecesOf(int segment, float tolerance) const {
    Curve c = CurveOf(segment);
    float bend = std::max((c.out * 2 - c.from - c.in).Length(), (c.in * 2 - c.out - c.to).Length());
    return std::clamp(int(std::ceil(std::sqrt(0.75f * bend / tolerance))), 1, 64);
}

std::vector<Vec2> Spline::Flatten(float tolerance, std::vector<Vec2>* normals) const {
    std::vector<Vec2> points = FlattenPart(0, SegmentCount(), tolerance);
    if (isClosed && !points.empty()) points.pop_back();
    if (!normals) return points;
    normals->clear();
    for (int segment = 0; segment < SegmentCount(); ++segment) {
        int pieces = PiecesOf(segment, tolerance);
        bool isLast = !isClosed && segment + 1 == SegmentCount();
        for (int i = 0; i < pieces + isLast; ++i)
            normals->push_back(DirectionAt(segment, float(i) / float(pieces)).Left());
    }
    return points;
}

std::vector<Vec2> Spline::FlattenPart(int first, int end, float tolerance) const {
    std::vector<Vec2> points;
    for (int segment = first; segment < end; ++segment) {
        int pieces = PiecesOf(segment, tolerance);
        for (int i = 0; i < pieces; ++i) points.push_back(At(segment, float(i) / float(pieces)));
    }
    if (first < end) points.push_back(At(end - 1, 1));
    return points;
}
