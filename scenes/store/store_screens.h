#pragma once
#include "engine/object/scene_object.h"

// The shop and everything that is offered around it. It wires itself to its controllers.
void AddStoreScreens(Ref<SceneObject> controllers);
