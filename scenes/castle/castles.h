#pragma once
#include "engine/object/scene_object.h"

// Both castles of the game scene, and the controllers that build them, wired to each other. The player's stands in
// the menu; the enemy's is built when a match begins.
void AddCastles(Ref<SceneObject> controllers);
