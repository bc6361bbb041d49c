#include "ui/motion/ui_path_slider.h"

#include <algorithm>
#include <cmath>

#include "engine/math/angle.h"
#include "engine/math/direction.h"
#include "engine/ui/label.h"
#include "ui/format_number.h"

namespace {

constexpr float Tiny = 1e-5f;

// Uniform Catmull-Rom.
Vec2 SplinePoint(Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3, float t) {
    return 0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * (t * t) +
                   (3 * p1 - p0 - 3 * p2 + p3) * (t * t * t));
}

std::vector<Vec2> Smoothed(const std::vector<Vec2>& raw, int steps) {
    std::vector<Vec2> smooth;
    size_t last = raw.size() - 1;
    for (size_t k = 0; k < last; ++k)
        for (int s = 0; s < steps; ++s)
            smooth.push_back(SplinePoint(raw[k > 0 ? k - 1 : 0], raw[k], raw[k + 1], raw[std::min(k + 2, last)],
                                         float(s) / float(steps)));
    smooth.push_back(raw.back());
    return smooth;
}

void AddVertex(Mesh& mesh, Vec2 at, Color32 color) { mesh.vertices.push_back({at, color}); }

void AddTriangle(Mesh& mesh, size_t a, size_t b, size_t c) {
    for (size_t i : {a, b, c}) mesh.indices.push_back(uint16_t(i));
}

void AddCap(Mesh& mesh, Vec2 centre, Vec2 outwards, float radius, Color32 color) {
    size_t first = mesh.vertices.size();
    AddVertex(mesh, centre, color);
    int segments = std::clamp(int(std::ceil(radius * 0.25f)), 4, 12);
    for (int j = 0; j <= segments; ++j) {
        float angle = (float(j) / float(segments) - 0.5f) * Pi;
        AddVertex(mesh, centre + radius * (std::cos(angle) * outwards + std::sin(angle) * outwards.Left()), color);
        if (j > 0) AddTriangle(mesh, first, first + size_t(j), first + size_t(j) + 1);
    }
}

void AddRibbon(Mesh& mesh, const std::vector<Vec2>& line, float width, Color32 color, bool roundCaps) {
    if (line.size() < 2) return;
    size_t first = mesh.vertices.size(), last = line.size() - 1;
    Vec2 before;
    for (size_t i = 0; i <= last; ++i) {
        Vec2 side = (line[std::min(i + 1, last)] - line[i > 0 ? i - 1 : 0]).Normalized().Left();
        Vec2 joint = i > 0 && before.LengthSquared() >= Tiny * Tiny ? (before + side).Normalized() : side;
        // Sharp turns would need endlessly long corners.
        Vec2 half = joint * (width / 2 / std::max(Dot(joint, side), 0.1f));
        AddVertex(mesh, line[i] + half, color);
        AddVertex(mesh, line[i] - half, color);
        if (i > 0) {
            size_t v = first + 2 * i;
            AddTriangle(mesh, v - 2, v - 1, v);
            AddTriangle(mesh, v, v - 1, v + 1);
        }
        before = side;
    }
    if (!roundCaps) return;
    AddCap(mesh, line[0], (line[0] - line[1]).Normalized(), width / 2, color);
    AddCap(mesh, line[last], (line[last] - line[last - 1]).Normalized(), width / 2, color);
}

}  // namespace

void CastleHandleTag::UpdateTrophyAmount(int amount) {
    if (trophyAmountField) trophyAmountField->SetText(FormatNumber::Format(amount));
}

void UIPathSlider::SetValue(float t) {
    value = std::clamp(t, 0.f, 1.f);
    UpdateHandle();
    ShapeChanged();
}

void UIPathSlider::Rebuild() {
    BuildPolyline();
    UpdateHandle();
    ShapeChanged();
}

void UIPathSlider::BuildPolyline() {
    pts.clear();
    std::vector<Vec2> raw;
    for (const auto& point : pathPoints)
        if (point) raw.push_back(Place().ToLocal(point->Place().Position()).XY());
    if (raw.size() < 2) return;
    pts = smoothPath && raw.size() > 2 ? Smoothed(raw, std::max(smoothStepsPerSegment, 2)) : raw;
    auto isSame = [](Vec2 a, Vec2 b) { return (a - b).LengthSquared() < 1e-6f; };
    pts.erase(std::unique(pts.begin(), pts.end(), isSame), pts.end());
    totalLen = 0;
    for (size_t i = 1; i < pts.size(); ++i) totalLen += Distance(pts[i - 1], pts[i]);
}

UIPathSlider::Spot UIPathSlider::At(float progress) const {
    float left = totalLen * std::clamp(progress, 0.f, 1.f);
    size_t i = 1;
    for (; i + 1 < pts.size() && left > Distance(pts[i - 1], pts[i]); ++i) left -= Distance(pts[i - 1], pts[i]);
    float length = Distance(pts[i - 1], pts[i]);
    float share = length > 0 ? std::clamp(left / length, 0.f, 1.f) : 0;
    return {LerpUnclamped(pts[i - 1], pts[i], share), (pts[i] - pts[i - 1]).Normalized()};
}

void UIPathSlider::UpdateHandle() {
    if (!handle)
        if (auto tag = Object()->GetInChildren<CastleHandleTag>(SceneObject::Inactive::Included))
            handle = tag->Get<UiRect>();
    if (!handle || pts.size() < 2 || totalLen <= 0) return;
    Spot spot = At(value);
    handle->SetAnchoredPosition(spot.point);
    if (rotateHandleAlongTangent) handle->Place().SetLocalAngle(AngleOf(spot.direction));
}

Vec2 UIPathSlider::GetPositionOnThePath(float progress) const {
    if (pts.size() < 2 || totalLen <= 0) return Place().Position().XY();
    return Place().ToWorld(At(progress).point).XY();
}

void UIPathSlider::Build(Mesh& mesh) {
    if (pts.size() < 2 || totalLen <= 0) return;
    AddRibbon(mesh, pts, thickness, trackColor * ShownColor(), roundCaps);
    float way = totalLen * std::clamp(value, 0.f, 1.f);
    if (way <= 0) return;
    std::vector<Vec2> done{pts[0]};
    for (size_t i = 1; i < pts.size() && way > 0; ++i) {
        float length = Distance(pts[i - 1], pts[i]);
        done.push_back(LerpUnclamped(pts[i - 1], pts[i], std::min(way / length, 1.f)));
        way -= length;
    }
    AddRibbon(mesh, done, thickness, fillColor * ShownColor(), roundCaps);
}
