#pragma once
#include "engine/object/scene_object.h"

// What CameraController frames the game with: a virtual camera for playing and one for both castles, the magnifier,
// the areas of the screen that panels leave free, and the camera of the units' portraits.
void AddCamera(Ref<SceneObject> controllers);

// What a hit does to the picture, and how much of all that the settings leave.
void AddScreenFeel(Ref<SceneObject> controllers);
