#pragma once
#include "player/catalogue/projectile_data.h"

// The template of a kind of projectile: its picture, how it turns in flight, and what it leaves behind in the air.
Ref<SceneObject> MakeProjectile(const ProjectileData& data, Ref<SceneObject> parent);
