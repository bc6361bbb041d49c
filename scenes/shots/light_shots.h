#pragma once
#include "player/catalogue/projectile_data.h"

class ProjectileController;

// The templates of shots that are no balls: beams, the drone, the mage's orbs. None for all other kinds.
Ref<SceneObject> MakeLightShot(const ProjectileData& data, Ref<SceneObject> parent);
// The light itself, which these shots share.
void AddBeams(ProjectileController& controller, Ref<SceneObject> templates);
