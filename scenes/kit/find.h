#pragma once
#include "engine/object/scene_object.h"

// What a scene has one of, asleep or awake, anywhere below an object:
// `Find<ChestController>(controllers)`.
template <class T>
Ref<T> Find(const Ref<SceneObject>& below) {
    return below->GetInChildren<T>(SceneObject::Inactive::Included);
}
