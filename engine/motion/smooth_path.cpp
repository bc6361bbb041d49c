#include "engine/motion/smooth_path.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

SmoothPath::SmoothPath(std::vector<Vec3> way) : points(std::move(way)), lengths{0} {
    if (points.size() < 2) throw std::invalid_argument("A path needs two points");
    Vec3 last = points[0];
    for (int segment = 0; segment + 1 < int(points.size()); ++segment) {
        for (int step = 1; step <= StepsPerSegment; ++step) {
            Vec3 next = OnSegment(segment, float(step) / StepsPerSegment);
            lengths.push_back(lengths.back() + Distance(last, next));
            last = next;
        }
    }
}

Vec3 SmoothPath::At(float share) const {
    float length = std::clamp(share, 0.f, 1.f) * Length();
    auto next = std::upper_bound(lengths.begin(), lengths.end(), length);
    if (next == lengths.end()) return points.back();
    auto last = next - 1;
    float step = float(last - lengths.begin()) + (length - *last) / (*next - *last);
    int segment = int(step) / StepsPerSegment;
    return OnSegment(segment, step / StepsPerSegment - segment);
}

Vec3 SmoothPath::OnSegment(int segment, float t) const {
    Vec3 b = points[segment], c = points[segment + 1];
    // Beyond the ends the path would go straight on.
    Vec3 a = segment > 0 ? points[segment - 1] : b * 2 - c;
    Vec3 d = segment + 2 < int(points.size()) ? points[segment + 2] : c * 2 - b;
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}
