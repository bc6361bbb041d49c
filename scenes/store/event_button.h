#pragma once
#include "engine/object/scene_object.h"

// The way from the menu into the event that is on.
void AddEventButton(Ref<SceneObject> controllers);
