#pragma once
#include "engine/object/scene_object.h"

// What the battle's screen says while some shots fly: to tap, and how long a drone still waits.
void AddShotHints(Ref<SceneObject> canvas);
