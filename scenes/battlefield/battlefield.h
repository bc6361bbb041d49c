#pragma once
#include "engine/object/scene_object.h"

// Everything that castles stand on and before: the maps with their ground, what lies behind them, the weather, and the
// effects that anybody may play.
void AddBattlefield(Ref<SceneObject> controllers);
