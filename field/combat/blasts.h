#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"

class CastleManager;
class CastleSway;
class Image;
struct ProjectileData;

// What all that strikes a castle has in common: balls, flames, beams, orbs.
namespace Blasts {

constexpr float aboveFeet = 0.6f;  // the middle of a unit

Ref<CastleManager> CastleOf(PlayingSide side);
Ref<CastleSway> SwayOf(PlayingSide side);

// All that belongs to a side, and the ground.
LayerMask SideMask(PlayingSide side);
// What a shot of this side can hit.
LayerMask TargetsOf(PlayingSide shooter);
bool IsOfCastle(const Collider& hit);

// The level of the nearest block, or -1 where there is none.
int MarkedLevelAt(Vec2 at, float reach);
// How hard the castle is where the other side strikes: that block, else its foot on the whole.
int PartLevelAt(Vec2 at, float reach, PlayingSide shooter);
// By how much that changes the blast.
float PartFactorAt(Vec2 at, float reach, PlayingSide shooter);
// A classic opponent's blasts are as big as it is strong.
float ClassicBotFactor(PlayingSide shooter);

// False where there is nothing to be cut.
bool Cut(const Collider& hit, const std::shared_ptr<const Image>& shape, Vec2 at, float size, float angle);
void LeaveSoot(Vec2 at, float radius, PlayingSide shooter);
void ShowExplosion(const ProjectileData& data, Vec2 at);
void Preload(const ProjectileData& data);

// A castle's foot was hit, which its helpers feel.
void HitCastleBottom(const Collider& bottom, PlayingSide shooter, bool canFlash, float multiplier);

}  // namespace Blasts
