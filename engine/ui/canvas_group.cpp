/*
 * Works out what nested groups come to: At climbs through the parents, and Below adds one group to
 * the effect from above, so that 0.5 within 0.5 shows at 0.25.
 */
#include "engine/ui/canvas_group.h"

CanvasGroup::Effect CanvasGroup::Effect::Below(const CanvasGroup& group) const {
    Effect above = group.ignoresParents ? Effect{} : *this;
    return {above.opacity * group.opacity, above.isInteractable && group.isInteractable,
            above.blocksInput && group.blocksInput};
}

CanvasGroup::Effect CanvasGroup::At(const SceneObject& object) {
    const SceneObject* parent = object.Parent();
    Ref<CanvasGroup> own = object.Get<CanvasGroup>();
    bool asksAbove = parent && !(own && own->ignoresParents);
    Effect above = asksAbove ? At(*parent) : Effect{};
    return own && own->IsEnabled() ? above.Below(*own) : above;
}
