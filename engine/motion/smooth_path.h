#pragma once
#include <vector>

#include "engine/math/vector.h"

// A smooth way through some points (a Catmull-Rom spline), measured so that things move
// along it at an even pace.
class SmoothPath {
public:
    explicit SmoothPath(std::vector<Vec3> points);

    // Where one is after this share of the whole length.
    Vec3 At(float share) const;
    float Length() const { return lengths.back(); }

private:
    Vec3 OnSegment(int segment, float t) const;

    static constexpr int StepsPerSegment = 10;
    std::vector<Vec3> points;
    std::vector<float> lengths;  // from the start to each step
};
