#pragma once
#include "engine/object/scene_object.h"

// What the player wins, and what they do with it: the cards and the trainers, the chests that burst
// open, the way through the arenas and its map, and the joys after a battle. Wires them to their
// controllers.
//
// The menu, its top bar and the cameras must stand already.
void AddProgressionScreens(Ref<SceneObject> controllers);
