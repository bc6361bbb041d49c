#include "field/battlefield/metaball_sdf_renderer.h"

#include <algorithm>

namespace {

void Collect(const SceneObject& parent, bool isDeep, bool withInactive, std::vector<Vec2>& points) {
    for (const auto& child : parent.Children()) {
        if (withInactive || child->IsActiveInHierarchy()) points.push_back(child->transform.Position().XY());
        if (isDeep) Collect(*child, isDeep, withInactive, points);
    }
}

}  // namespace

std::vector<Vec2> MetaballSDFRenderer::CollectPoints() const {
    std::vector<Vec2> points;
    if (pointsParent) Collect(*pointsParent, recursive, includeInactive, points);
    return points;
}

void MetaballSDFRenderer::Generate() {
    auto points = CollectPoints();
    // Neighbours go into the same part, where they flow together.
    if (points.size() > GooRenderer::Most) std::ranges::sort(points, {}, &Vec2::x);
    while (parts.size() * GooRenderer::Most < points.size()) {
        auto part = SceneObject::Create("Goo", Object())->Add<GooRenderer>();
        part->color = fillColor;
        part->rim = outlineColor;
        part->order = explicitOrderInLayer;
        parts.push_back(part);
    }
    const float radius = std::max(uniformRadius, 1e-4f) * std::abs(Place().Scale().x);
    for (size_t i = 0; i < parts.size(); ++i) {
        auto& drops = parts[i]->drops;
        drops.clear();
        const size_t end = std::min(points.size(), (i + 1) * GooRenderer::Most);
        for (size_t p = i * GooRenderer::Most; p < end; ++p) drops.push_back({points[p], radius});
    }
}
