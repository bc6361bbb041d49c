#pragma once
#include "engine/object/scene_object.h"

// What the player drives the castle with: two arrows in the lower corners, the tank between them, and the warning line
// in front of the other castle. They drive the rig of the player's castle in BattleController.
void AddMoveControls(Ref<SceneObject> controllers);
