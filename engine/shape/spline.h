#pragma once
#include <vector>

#include "engine/math/rect.h"
#include "engine/math/vector.h"

// A smooth line through given points: the ridge of a hill, the rim of an island, an arc of
// light. Between two points it is a cubic curve that leaves and arrives along their tangents.
struct SplinePoint {
    enum class Tangents {
        Linear,      // straight to the neighbours; the tangents don't count
        Continuous,  // the line passes smoothly: the two tangents lie on one line
        Broken       // each side has a tangent of its own
    };

    Vec3 position;
    Tangents mode = Tangents::Linear;
    // Relative to the position, towards the neighbours.
    Vec2 left, right;
};

class Spline {
public:
    bool isClosed = false;

    int Count() const { return int(points.size()); }
    const SplinePoint& Point(int index) const { return points.at(index); }
    void Insert(int index, SplinePoint point);
    void Add(SplinePoint point) { Insert(Count(), point); }
    void Set(int index, SplinePoint point);
    void Remove(int index);
    void Clear() { points.clear(); }

    // Continuous tangents that make the line run smoothly past its neighbours.
    void Smooth(int index);

    // Of a line that runs to the right: the curve at this x, or else the nearest; -1 with fewer than two points.
    int SegmentAt(float x) const;
    // Straight from point to point.
    float HeightAt(float x) const;

    // Number of curves: one fewer than points, or as many on a closed line.
    int SegmentCount() const;
    Vec2 At(int segment, float t) const;
    Vec2 DirectionAt(int segment, float t) const;

    // The line as short straight pieces, at least as dense as the tolerance asks. `normals`,
    // if given, gets one for each point: to the left of the way, smooth along the curve.
    std::vector<Vec2> Flatten(float tolerance, std::vector<Vec2>* normals = nullptr) const;
    // The same for the curves from first to end; their last point is always there.
    std::vector<Vec2> FlattenPart(int first, int end, float tolerance) const;

private:
    struct Curve {
        Vec2 from, out, in, to;
    };
    Curve CurveOf(int segment) const;
    int PiecesOf(int segment, float tolerance) const;

    std::vector<SplinePoint> points;
};
