#pragma once
#include "engine/object/scene_object.h"

// The menu between two battles: the player's castle in the open, and around it who the player
// is, what they own, and the way into the next battle. Wires it to its controllers.
//
// The canvas of the PanelController must stand already.
void AddMenu(Ref<SceneObject> controllers);
// Gives the bars that other screens have put on the menu their places side by side.
void ArrangeMenu(Ref<SceneObject> controllers);
