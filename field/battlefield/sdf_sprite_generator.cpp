/*
 * Turns control points into the drops of a goo renderer, anew in each late frame. The points are
 * first reread from the children, then a radius is chosen, then each point or spline sample
 * becomes a drop in world space.
 */
#include "field/battlefield/sdf_sprite_generator.h"

#include <algorithm>
#include <limits>

void SDFSpriteGenerator_SR::Generate() {
    auto goo = Get<GooRenderer>();
    if (!goo) return;
    RefreshPointsFromChildren();
    const float radius = autoRadiusFromSpacing ? EstimateRadiusFromSpacing(controlPoints) : pointRadius;
    goo->drops.clear();
    for (Vec2 point : mode == FillMode::MetaballPuddle ? controlPoints : PointsOfCurve())
        goo->drops.push_back({Place().ToWorld(point).XY(), radius * std::abs(Place().Scale().x)});
}

void SDFSpriteGenerator_SR::RefreshPointsFromChildren() {
    if (!pointsParent || pointsParent->ChildCount() == 0) return;
    controlPoints.clear();
    Vec2 middle;
    for (const auto& child : pointsParent->Children()) {
        controlPoints.push_back(Place().ToLocal(child->transform.Position()).XY());
        middle += controlPoints.back() / float(pointsParent->ChildCount());
    }
    auto angle = [&](Vec2 point) { return std::atan2(point.y - middle.y, point.x - middle.x); };
    if (sortChildrenByAngle) std::ranges::sort(controlPoints, {}, angle);
}

float SDFSpriteGenerator_SR::EstimateRadiusFromSpacing(const std::vector<Vec2>& points) {
    if (points.size() < 2) return 0.3f;
    std::vector<float> nearest(points.size(), std::numeric_limits<float>::infinity());
    for (size_t i = 0; i < points.size(); ++i)
        for (size_t j = 0; j < points.size(); ++j)
            if (i != j) nearest[i] = std::min(nearest[i], Distance(points[i], points[j]));
    std::ranges::sort(nearest);
    // The median resists a stray point: points at 0, 1 and 5 on a line have nearest distances 1, 1
    // and 4, so the radius is 0.6.
    return 0.6f * nearest[nearest.size() / 2];
}

// Gives b at t = 0 and c at t = 1, so neighbouring spans meet.
Vec2 SDFSpriteGenerator_SR::CatmullRom(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t, float tension) {
    const float s = tension, t2 = t * t, t3 = t2 * t;
    return a * (-s * t + 2 * s * t2 - s * t3) + b * (1 + (s - 3) * t2 + (2 - s) * t3) +
           c * (s * t + (3 - 2 * s) * t2 + (s - 2) * t3) + d * (s * t3 - s * t2);
}

std::vector<Vec2> SDFSpriteGenerator_SR::PointsOfCurve() const {
    const size_t count = controlPoints.size();
    if (count < 2) return {};
    const size_t spans = closed ? count : count - 1;
    // Shares GooRenderer::Most among the spans, with at least one sample each. The inner max keeps
    // the clamp's bounds in order when samplesPerSegment is below 1.
    const int samples = std::clamp(int(GooRenderer::Most / spans), 1, std::max(1, samplesPerSegment));
    std::vector<Vec2> points;
    for (size_t i = 0; i < spans; ++i) {
        // Adding count before taking 1 away keeps the unsigned index from wrapping. With 4 points
        // and i = 0, offsets 0 to 3 give points 3, 0, 1, 2.
        auto at = [&](size_t offset) { return controlPoints[(i + count + offset - 1) % count]; };
        for (int j = 0; j < samples; ++j)
            points.push_back(CatmullRom(at(0), at(1), at(2), at(3), float(j) / float(samples), tension));
    }
    return points;
}
