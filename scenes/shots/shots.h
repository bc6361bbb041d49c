#pragma once
#include "engine/object/scene_object.h"

// Everything that is fired, the player's aim with its dots and labels, and the soot that blasts leave on castles.
void AddShots(Ref<SceneObject> controllers);
