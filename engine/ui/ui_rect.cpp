#include "engine/ui/ui_rect.h"

namespace {

void RefreshChildren(const SceneObject& object) {
    for (int i = 0; i < object.ChildCount(); ++i)
        if (Ref<UiRect> child = object.Child(i)->Get<UiRect>()) child->Refresh();
}

}  // namespace

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin = min;
    anchorMax = max;
    Refresh();
}

void UiRect::Stretch(float left, float bottom, float right, float top) {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({left, bottom}, {-right, -top});
}

void UiRect::SetPivot(Vec2 newPivot) {
    pivot = newPivot;
    Refresh();
    RefreshChildren(*Object());
}

void UiRect::SetAnchoredPosition(Vec2 position) {
    Vec2 local = reference + position;
    Place().SetLocalPosition({local, Place().LocalPosition().z});
}

void UiRect::SetSizeDelta(Vec2 delta) {
    if (delta == sizeDelta) return;
    sizeDelta = delta;
    Refresh();
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + sizeDelta * pivot);
}

std::array<Vec3, 4> UiRect::WorldCorners() const {
    Rect r = Local();
    const Transform& place = Place();
    return {place.ToWorld(Vec2{r.x, r.y}), place.ToWorld(Vec2{r.x, r.y + r.height}), place.ToWorld(r.Max()),
            place.ToWorld(Vec2{r.x + r.width, r.y})};
}

void UiRect::Refresh() {
    Vec2 position = AnchoredPosition();
    SceneObject* parent = Object()->Parent();
    Ref<UiRect> above = parent ? parent->Get<UiRect>() : nullptr;
    Rect space = above ? above->Local() : Rect{};

    Vec2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
    reference = space.Min() + space.Size() * anchor;
    SetAnchoredPosition(position);

    Vec2 newSize = (anchorMax - anchorMin) * space.Size() + sizeDelta;
    if (newSize == size) return;
    size = newSize;
    RefreshChildren(*Object());
    onResized();
}
