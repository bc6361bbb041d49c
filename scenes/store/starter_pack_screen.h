#pragma once
#include "engine/object/scene_object.h"

// The starter pack: its button in the menu, and its window with a chest and three days.
void AddStarterPack(Ref<SceneObject> controllers);
