#pragma once
#include "engine/object/scene_object.h"

// Templates of the tags in the world: over a place for a new block, and on a block that can be improved.
Ref<SceneObject> MakeAddTag();
Ref<SceneObject> MakeUpgradeTag();

// Breathes around the tag that was tapped.
Ref<SceneObject> MakeTagMark();
