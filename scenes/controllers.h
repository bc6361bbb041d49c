#pragma once
#include "engine/object/scene_object.h"

// All controllers of the game scene, each on an object of its own, and the order in which
// they start. Who builds a piece of the scene finds the controller to wire below this object:
// `controllers->GetInChildren<CameraController>(SceneObject::Inactive::Included)`.
Ref<SceneObject> AddControllers();
