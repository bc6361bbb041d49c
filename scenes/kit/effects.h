#pragma once
#include <string>

#include "engine/object/scene_object.h"
#include "engine/particles/particle_system.h"

// The effects of the game, as content/config/effects.json describes them.
namespace Effects {

std::vector<std::string> Names();
// A template to be copied: one object whose children throw the effect's particles. For an unknown name it has none, and
// the log tells it.
Ref<SceneObject> Template(const std::string& name);
Ref<SceneObject> Template(const std::string& name, const std::vector<Emitter>& emitters);
// Plays one at a place, and removes it when its last particle has gone.
Ref<ParticleSystem> Play(const std::string& name, Vec2 at, float scale = 1);

}  // namespace Effects
