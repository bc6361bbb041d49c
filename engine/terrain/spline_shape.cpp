#include "engine/terrain/spline_shape.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/math/numbers.h"
#include "engine/shape/triangulate.h"

namespace {

constexpr float tolerance = 0.02f;
constexpr int curvesInPart = 4;
// Columns overlap a little: no ray may slip through between two.
constexpr float overlap = 0.001f;

}  // namespace

void SplineShape::RebuildShape() {
    points = line.Flatten(tolerance, &normals);
    mesh.Clear();
    if (points.size() < 2) return;
    burnt.clear();
    if (!soot.empty())
        for (Vec2 point : points) burnt.push_back(SootAt(point.x));

    if (line.isClosed) {
        for (Vec2 point : points)
            mesh.vertices.push_back(
                {point, profile.earth, {Vec4{0.5f, 0.5f, 0, 0}, Vec4{point.x, top - point.y, 0, 0}}});
        mesh.indices = Triangulate(points);
    } else if (profile.earth.a > 0) {
        AddBand({0, std::numeric_limits<float>::infinity(), profile.earth}, false);
    }
    bool isCounterClockwise = line.isClosed && SignedArea(points) > 0;
    for (const GroundProfile::Band& band : profile.bands) AddBand(band, isCounterClockwise);
}

// A strip along the line. An endless one reaches down to the floor. Normals point to the
// left of the way: upwards on a ridge that runs to the right, inwards on an island whose
// rim runs counter-clockwise.
//
// Shaders find in the second channel: the place along x, how far below the band's upper edge
// they are, and how far above its lower one.
void SplineShape::AddBand(const GroundProfile::Band& band, bool isCounterClockwise) {
    size_t count = points.size(), strips = line.isClosed ? count : count - 1;
    auto first = uint32_t(mesh.vertices.size());
    if (first + 2 * count > 65000) return;
    const Color black = Color::Hex(0x3A2A38, band.color.a);
    Color32 color = band.color;
    for (size_t i = 0; i < count; ++i) {
        Vec2 outwards = isCounterClockwise ? -normals[i] : normals[i];
        Vec2 high = points[i] - outwards * band.from;
        Vec2 low = std::isinf(band.to) ? Vec2{points[i].x, floor} : points[i] - outwards * band.to;
        float height = std::isinf(band.to) ? points[i].y - floor : band.to - band.from;
        if (!burnt.empty() && !std::isinf(band.to)) color = Lerp(band.color, black, burnt[i]);
        mesh.vertices.push_back({high, color, {Vec4{0.5f, 0.5f, 0, 0}, Vec4{points[i].x, 0, height, 0}}});
        mesh.vertices.push_back({low, color, {Vec4{0.5f, 0.5f, 0, 0}, Vec4{points[i].x, height, 0, 0}}});
    }
    for (size_t i = 0; i < strips; ++i) {
        uint32_t a = first + uint32_t(2 * i), b = first + uint32_t(2 * ((i + 1) % count));
        for (uint32_t index : {a, a + 1, b, b, a + 1, b + 1}) mesh.indices.push_back(uint16_t(index));
    }
}

float SplineShape::SootAt(float x) const {
    const int low = line.SegmentAt(x), high = low + 1;
    if (low < 0 || high >= int(soot.size())) return 0;
    float from = line.Point(low).position.x, to = line.Point(high).position.x;
    return to > from ? Lerp(soot[size_t(low)], soot[size_t(high)], (x - from) / (to - from)) : soot[size_t(low)];
}

void SplineShape::BakeCollider() {
    if (Ref<SplineCollider> collider = Get<SplineCollider>()) collider->Bake(line, floor, tolerance);
}

Rect SplineShape::LocalBounds() const {
    if (points.empty()) return {};
    Rect bounds{points[0].x, points[0].y, 0, 0};
    for (Vec2 point : points) bounds = bounds.Joined({point.x, point.y, 0, 0});
    return line.isClosed ? bounds : bounds.Joined({bounds.x, floor, 0, 0});
}

std::optional<SplineShape::Surface> SplineShape::SurfaceNear(Vec2 worldPoint, float distance) const {
    const Vec2 wanted = Place().ToLocal(worldPoint).XY();
    float shortest = (Place().ToLocal(worldPoint + Vec2(distance, 0)).XY() - wanted).LengthSquared();
    std::optional<Surface> nearest;
    for (size_t i = 0; i + (line.isClosed ? 0 : 1) < points.size(); ++i) {
        const size_t next = i + 1 < points.size() ? i + 1 : 0;
        const Vec2 a = points[i], b = points[next], way = b - a;
        const float aside = std::max(std::min(a.x, b.x) - wanted.x, wanted.x - std::max(a.x, b.x));
        if (aside > 0 && aside * aside > shortest) continue;  // as most of them: this is asked for each ray
        const float t = way.LengthSquared() > 0 ? Clamp01(Dot(wanted - a, way) / way.LengthSquared()) : 0;
        const Vec2 here = a + way * t;
        if (const float squared = (here - wanted).LengthSquared(); squared < shortest) {
            shortest = squared;
            nearest = {here, LerpUnclamped(normals[i], normals[next], t).Normalized()};
        }
    }
    if (!nearest) return std::nullopt;
    if (line.isClosed && SignedArea(points) > 0) nearest->normal = -nearest->normal;
    return Surface{Place().ToWorld(nearest->point).XY(), Place().DirectionToWorld(nearest->normal).XY().Normalized()};
}

// An open line is a row of columns, several to a part; only the parts of a fresh crater are
// made anew.
void SplineCollider::Bake(const Spline& line, float floor, float tolerance) {
    std::vector<std::vector<Vec2>> parts;
    if (line.isClosed) {
        parts.push_back(line.Flatten(tolerance));
    } else {
        for (int first = 0; first < line.SegmentCount(); first += curvesInPart)
            parts.push_back(line.FlattenPart(first, std::min(line.SegmentCount(), first + curvesInPart), tolerance));
    }
    for (size_t part = 0; part < std::max(parts.size(), baked.size()); ++part) {
        std::vector<Vec2> now = part < parts.size() ? parts[part] : std::vector<Vec2>();
        if (part < baked.size() && baked[part] == now) continue;
        std::vector<Convex> solids;
        if (line.isClosed && !now.empty()) {
            solids = ConvexPieces(now);
        } else {
            for (size_t i = 0; i + 1 < now.size(); ++i) {
                float left = now[i].x - overlap, right = now[i + 1].x + overlap;
                solids.push_back({{{left, floor}, {right, floor}, {right, now[i + 1].y}, {left, now[i].y}}});
            }
        }
        SetPart(part, std::move(solids));
    }
    baked = std::move(parts);
}

void SplineCollider::RefineHit(Vec2& point, Vec2& normal) const {
    const Ref<SplineShape> shape = Get<SplineShape>();
    // A hit far below the curve was on a side or on the floor.
    const auto surface = shape ? shape->SurfaceNear(point, 0.1f) : std::nullopt;
    if (!surface) return;
    point = surface->point;
    normal = surface->normal;
}
