#pragma once
#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/scene_object.h"

class PortalSpawnable;

// What the helpers of a side put in the way of the other side's shots.
namespace Obstacles {

// A shield of the other side bears the damage. False where there is none.
bool StrikeShield(Vec2 at, float reach, PlayingSide shooter, float damage);
Ref<PortalSpawnable> FindPortal(Vec2 at, float reach, PlayingSide shooter);

// The shot that touches goo and ice.
struct Burster {
    Ref<SceneObject> shot;  // none: nobody in particular
    PlayingSide side = PlayingSide::Player;
    bool isHelper = false;
    float radiusPerLevel = 0;
};
enum class Burst { Nothing, Ice, Goo };
// Goo of the other side bursts, and the shooter's own ice is set off: all of it, or the first that is found.
Burst BurstGoo(Vec2 at, float reach, const Burster& burster, bool onlyFirst = false);
// Whether ice of this side lies here.
bool IsIceOf(PlayingSide side, Vec2 at, float reach);

}  // namespace Obstacles
