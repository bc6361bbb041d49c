#pragma once
#include "engine/object/scene_object.h"

// The screen on which the player builds the castle, with all that stands in the world for it: tags, engineers, marks
// of free rooms. The castles and the menu must stand already.
void AddCastleScreen(Ref<SceneObject> controllers);
