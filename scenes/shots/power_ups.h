#pragma once
#include "engine/object/scene_object.h"

class PowerUpsController;

// What there is to win in a battle: gates and crates between the castles, strips with portals on the ground.
void AddPowerUps(PowerUpsController& controller, Ref<SceneObject> templates);
