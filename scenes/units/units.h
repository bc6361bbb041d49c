#pragma once
#include "engine/object/scene_object.h"

// Gives every unit of the catalogue its figure, and the battle what belongs to its units: taps on them, their most
// valuable one, and the place where the menu shows them.
void AddUnits(Ref<SceneObject> controllers);
