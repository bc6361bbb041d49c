#pragma once
#include "engine/object/scene_object.h"

// The offers that come up over the menu, and the button that brings back the one after a lost
// battle.
void AddOfferPopUps(Ref<SceneObject> controllers);
