#include "field/castle/bounds_maker.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/log.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"

namespace {

void CollectBelow(Ref<SceneObject> parent, bool includeInactive, ChildrenBounds2D::Objects& found) {
    for (const auto& child : parent->Children()) {
        if (!includeInactive && !child->IsActiveInHierarchy()) continue;
        found.push_back(child);
        CollectBelow(child, includeInactive, found);
    }
}

Rect Extent(const ChildrenBounds2D::Objects& objects) {
    constexpr float unlimited = std::numeric_limits<float>::infinity();
    Vec2 low{unlimited, unlimited}, high = -low;
    for (const auto& object : objects) {
        const Vec2 place = object->transform.Position().XY();
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return Rect::FromCorners(low, high);
}

Ref<SceneObject> FindAt(const ChildrenBounds2D::Objects& objects, Vec2 corner) {
    constexpr float tolerance = 1e-6f;
    const auto found = std::find_if(objects.begin(), objects.end(), [&](const auto& object) {
        const Vec2 way = object->transform.Position().XY() - corner;
        return std::abs(way.x) <= tolerance && std::abs(way.y) <= tolerance;
    });
    return found == objects.end() ? nullptr : *found;
}

std::string NameOf(const Ref<SceneObject>& object) { return object ? object->name : ""; }

}  // namespace

ChildrenBounds2D::Result ChildrenBounds2D::BuildFromChildren(const Objects& roots, bool includeInactive, float padding,
                                                             Ref<SceneObject> colliderGO, float colliderZ,
                                                             std::optional<int> colliderLayer, bool makeTrigger) {
    Objects measured;
    bool hasRoot = false;
    for (const auto& root : roots) {
        if (!root) continue;
        hasRoot = true;
        CollectBelow(root, includeInactive, measured);
    }
    if (!hasRoot) {
        Log::Error("BuildFromChildren: root is null.");
        return {};
    }
    std::erase_if(measured, [&](const auto& object) { return std::count(roots.begin(), roots.end(), object) > 0; });
    if (measured.empty()) {
        Log::Warning("BuildFromChildren: No children found under root.");
        return {};
    }

    const Rect extent = Extent(measured);
    const Vec2 size = extent.Size() + Vec2{padding, padding} * 2;
    Result result;
    result.bottomLeft = FindAt(measured, extent.Min());
    result.bottomRight = FindAt(measured, {extent.Max().x, extent.y});
    result.topLeft = FindAt(measured, {extent.x, extent.Max().y});
    result.topRight = FindAt(measured, extent.Max());
    result.rectWorld = Rect::Around(extent.Centre(), size);

    if (!colliderGO) colliderGO = SceneObject::Create("Boundmaker_ChildrenBounds2D");
    if (colliderLayer) colliderGO->layer = *colliderLayer;
    colliderGO->transform.SetPosition({extent.Centre(), colliderZ});
    colliderGO->transform.SetRotation({});
    result.collider = colliderGO->Get<BoxCollider>();
    if (!result.collider) result.collider = colliderGO->Add<BoxCollider>();
    result.collider->SetTrigger(makeTrigger);
    result.collider->SetBox({0, 0}, {std::max(size.x, 0.f), std::max(size.y, 0.f)});
    return result;
}

float ColliderUtils::GetWorldArea(Ref<BoxCollider> box) {
    if (!box) return 0;
    const Vec3 scale = box->Place().Scale();
    return box->Size().x * std::abs(scale.x) * box->Size().y * std::abs(scale.y);
}

Ref<BoxCollider> BoundsMaker::GetBoxCollider2D() {
    const auto result =
        ChildrenBounds2D::BuildFromChildren(roots, false, padding, existingBox, 0, Layers::IgnoreRaycast, true);
    if (!result.collider)
        Log::Info("BL: " + NameOf(result.bottomLeft) + ", BR: " + NameOf(result.bottomRight) +
                  ", TL: " + NameOf(result.topLeft) + ", TR: " + NameOf(result.topRight));
    return result.collider;
}
