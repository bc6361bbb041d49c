#pragma once
#include "engine/object/scene_object.h"

// The developers' own tools: their keys, the cheats panel and the testing grounds. For players there is nothing of it.
void AddDeveloperTools(Ref<SceneObject> controllers);
