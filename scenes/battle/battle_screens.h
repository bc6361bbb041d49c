#pragma once
#include "engine/object/scene_object.h"

// All that a battle shows on the screen: its controls, the search for an opponent before it, the result after it, and
// the bars, numbers and arrows that follow things in the battlefield. Wires them to their controllers.
//
// The canvas of the PanelController must stand already.
void AddBattleScreens(Ref<SceneObject> controllers);
