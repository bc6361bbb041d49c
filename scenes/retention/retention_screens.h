#pragma once
#include "engine/object/scene_object.h"

// Why players come back: the quests, the calendar of daily rewards, and who they have become.
// Wires the screens to their controllers.
//
// The menu must stand already.
void AddRetentionScreens(Ref<SceneObject> controllers);
