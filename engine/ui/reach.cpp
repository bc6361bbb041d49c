#include "engine/ui/reach.h"

#include "engine/ui/pointer.h"
#include "engine/ui/ui_rect.h"

namespace {

bool IsWithin(Ref<SceneObject> object, const SceneObject& element) {
    while (object && object.Get() != &element) object = object->Parent();
    return bool(object);
}

}  // namespace

Vec2 MiddleOf(const SceneObject& element) {
    const auto rect = element.Get<UiRect>();
    if (!rect) return element.transform.Position().XY();
    const auto corners = rect->WorldCorners();
    return ((corners[0] + corners[2]) / 2).XY();
}

bool IsInReach(const SceneObject& element) { return IsWithin(Pointer::TopmostAt(MiddleOf(element)), element); }

bool IsCovered(const SceneObject& element) {
    const auto top = Pointer::TopmostAt(MiddleOf(element));
    return top && !IsWithin(top, element) && !IsWithin(element.Parent(), *top);
}
