#pragma once
#include <type_traits>

#include "engine/object/scene_object.h"

// Shows an object, or the one that a component stands on, or hides it. Where nothing stands, nothing happens.
template <class T>
void Show(const Ref<T>& part, bool isShown) {
    if (!part) return;
    if constexpr (std::is_same_v<T, SceneObject>) {
        if (part->IsActive() != isShown) part->SetActive(isShown);
    } else {
        Show(Ref<SceneObject>(part->Object()), isShown);
    }
}
