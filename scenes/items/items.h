#pragma once
#include "engine/object/scene_object.h"

// The helper items: their figures on the castles, their plates on the battle's screen, and the menu's screen where the
// player equips and improves them and the wheels. The shots must stand already.
void AddItems(Ref<SceneObject> controllers);
