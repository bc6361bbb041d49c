#pragma once
#include "engine/object/scene_object.h"

// The piggy bank: it hangs in the menu, and its window shows it large and sells it.
void AddPiggyBank(Ref<SceneObject> controllers);
