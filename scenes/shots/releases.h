#pragma once
#include "engine/object/scene_object.h"

class PowerUpsController;
class ProjectileController;

// What comes out of some shots when they strike: cockroaches, ivy, a pirate ship, toys, ice.
void AddReleases(ProjectileController& controller, PowerUpsController& strikes, Ref<SceneObject> templates);
// The flames of flamethrowers.
void AddFlames(Ref<SceneObject> controllers, Ref<SceneObject> templates);
