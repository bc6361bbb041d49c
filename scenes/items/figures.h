#pragma once
#include <string>

#include "engine/object/scene_object.h"

// The template of a helper item, by the id that content/config/items.json gives it. None for an unknown one.
Ref<SceneObject> MakeHelperItem(const std::string& id);
// What is seen where a castle carries no item.
Ref<SceneObject> MakeEmptySlot();
// What a ball of goo leaves on a castle.
Ref<SceneObject> MakeGooSplat();
