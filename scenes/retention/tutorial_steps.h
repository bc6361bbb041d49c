#pragma once
#include "engine/object/scene_object.h"

// What the lessons in the menu point at, step by step, and the card that the player gets between
// the first two battles. All the screens that they lead through must stand already.
void AddTutorialSteps(Ref<SceneObject> controllers);
