#pragma once
#include "field/combat/projectile_controller.h"

// What the player sees of an aim: dots along the way, the cone within which the shot may stray, the marks of the
// finger, angle and power.
void AddAim(ProjectileController& controller);
