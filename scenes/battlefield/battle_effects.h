#pragma once
#include "engine/object/scene_object.h"

// The effects of the battle, as content/config/battle_effects.json describes them: a few parts, such as a ring or a
// cloud of smoke, that each effect combines in its own colours and size.
namespace BattleEffects {

// A template to be copied. None, with an error in the log, for an unknown name.
Ref<SceneObject> Template(const std::string& name);

}  // namespace BattleEffects

// The pools that play them, and the weather.
void AddBattleEffects();
