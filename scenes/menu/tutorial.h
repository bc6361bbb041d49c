#pragma once
#include "engine/object/scene_object.h"

// The dimmed screen and the arrow with which new things are pointed out.
void AddTutorial(Ref<SceneObject> controllers);
