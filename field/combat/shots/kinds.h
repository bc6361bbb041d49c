#pragma once
#include <memory>
#include <string>

#include "field/combat/projectile.h"
#include "field/combat/volley.h"

// What is special about each kind of shot, by the name of its projectile. A kind is a file in this folder, and a line
// in kinds.cpp.
namespace Shots {

// The log tells which kinds no projectile is called like: they would never fly.
void CheckNames();
// Gives a shot's template its behaviour.
Ref<Projectile> AddBehaviour(const Ref<SceneObject>& shot, const std::string& kind);
std::unique_ptr<Volley> MakeVolley(Shot shot);
// Sets how many fly, where chance decides that.
void DrawAmount(Shot& shot, bool isPlayers);
// Whether adrenalin makes it stronger.
bool GainsByAdrenalin(const ProjectileData& data);

}  // namespace Shots
