/*
 * Turns the positions of the objects below a parent into drops and deals them out to GooRenderer
 * parts, each holding at most GooRenderer::Most. Generate collects the points, adds parts until
 * they suffice, then refills every part and sorts it in depth. Parts stay in the list from call to
 * call, so a part without drops has to be emptied and not skipped.
 */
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
    while (parts.size() * GooRenderer::Most < points.size())
        parts.push_back(SceneObject::Create("Goo", Object())->Add<GooRenderer>());

    // A mirrored object has a negative scale, which would turn the radii negative.
    const float scale = std::abs(Place().Scale().x);
    std::vector<GooRenderer::Drop> drops;
    for (Vec2 point : points) drops.push_back({point, std::max(uniformRadius, 1e-4f) * scale});
    const Rect mass = GooRenderer::AreaOf(drops);
    for (size_t i = 0; i < parts.size(); ++i) {
        // Clamping both ends empties the surplus parts. With 5 drops, a Most of 2 and 4 parts, the
        // last has first = min(5, 6) = 5 and end = 5.
        const size_t first = std::min(drops.size(), i * GooRenderer::Most);
        const size_t end = std::min(drops.size(), first + GooRenderer::Most);
        parts[i]->drops.assign(drops.begin() + long(first), drops.begin() + long(end));
        parts[i]->look = *this;
        parts[i]->scale = scale;
        parts[i]->mass = mass;
        ApplySorting(*parts[i]);
    }
}

void MetaballSDFRenderer::ApplySorting(GooRenderer& part) const {
    const bool isRelative = sortControl == SortControl::RelativeToSprite && relativeTo;
    // The sign is dropped because placeAboveTarget alone picks the side: order 10 and offset -3
    // give 13 above or 7 behind.
    const int offset = std::abs(relativeOrderOffset);
    part.sortingLayer = isRelative ? relativeTo->sortingLayer : explicitSortingLayer;
    part.order = isRelative ? relativeTo->order + (placeAboveTarget ? offset : -offset) : explicitOrderInLayer;
}
