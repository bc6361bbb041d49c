#pragma once
#include "engine/object/scene_object.h"

// The forge and the weekly leaderboard: their screens, and the ways to them on the menu. Wires
// them to their controllers.
//
// The menu must stand already.
void AddForgeAndLeaderboard(Ref<SceneObject> controllers);
