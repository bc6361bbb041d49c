/*
 * Lays a cluster of hexagonal tiles over the opponent's castle and later bursts them one by one,
 * the nearest to the trigger first. Spawn sets the side, level, turn and layer mask that the burst
 * relies on, so it has to come before Explode. Explode lets one trigger through and stores it for
 * Burst, which handles one tile per frame and destroys the whole object at the end. Each bursting
 * tile can also set off other clusters and goo nearby, and so a chain spreads.
 */
#include "field/battlefield/hexa_array.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/goo_splat_point.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/units_holder.h"
#include "ui/vibrations_controller.h"

// Counts steps on the grid from axial coordinates: q = 2, r = -1 gives (2 + 1 + 1) / 2 = 2.
int HexaArray::HexDistanceFromOrigin(int q, int r) { return (std::abs(q) + std::abs(r) + std::abs(q + r)) / 2; }

Vec2 HexaArray::AxialToLocal(int q, int r) const {
    constexpr float rootOf3 = 1.7320508f;
    const auto column = float(q), row = float(r);
    // With a hexSize of 1, q = 1, r = 0 lands at (1.73, 0) and q = 0, r = 1 at (0.87, 1.5), so
    // both neighbours are 1.73 away.
    if (orientation == Orientation::PointyTop) return Vec2(rootOf3 * (column + row / 2), 1.5f * row) * hexSize;
    return Vec2(1.5f * column, rootOf3 * (row + column / 2)) * hexSize;
}

void HexaArray::ClearChildren() {
    // Counts down, so the indices still to come hold even if a child leaves the list at once.
    for (int i = Object()->ChildCount(); i-- > 0;) Destroy(Ref<SceneObject>(Object()->Child(i)));
}

bool HexaArray::HasRoomFor(int q, int r, float minDistance, const Ref<CastleManager>& castle) const {
    const Vec2 place = Place().ToWorld(AxialToLocal(q, r)).XY();
    // Leaves a hole in the middle: with a minDistance of 4, tiles fewer than 2 steps from the
    // origin are dropped.
    return float(HexDistanceFromOrigin(q, r)) >= minDistance / 2 && UnitsController::IsPointOnCastle(castle, place) &&
           !(clipToWorldCircle && Distance(place, Place().Position().XY()) > worldRadius);
}

void HexaArray::Spawn(PlayingSide side, Ref<SceneObject> shot, float minDistance, int _level) {
    constexpr float growing = 0.15f, apart = 0.025f;
    if (!hexPrefab) return Log::Error("HexWallSpawner: Assign hexPrefab.");
    auto battle = BattleController::Instance();
    auto castle = Blasts::CastleOf(OpponentOf(side));
    auto flying = shot ? shot->Get<Projectile>() : nullptr;
    playingSide = side;
    projectile = shot;
    level = _level;
    // The shot's own turn, else the battle's, else -1, which MaySetOff reads as no turn known.
    spawnTurnCounter = flying ? flying->spawnTurnCounter : battle ? battle->turnCounter : -1;
    castleMask =
        (side == PlayingSide::Player ? enemyCastleMask : playerCastleMask) | Layers::Mask({Layers::ProjectileDestroy});
    if (projectileData) Blasts::Preload(*projectileData);
    if (!castle) return;
    if (castle->bottomPoint) Place().SetUp(castle->bottomPoint->transform.Up());
    Object()->SetParent(castle->Object());
    if (clearChildrenBeforeSpawn) ClearChildren();

    // The outer edge moves out as the hole grows: a minDistance of 5 adds two rings, 3 or less
    // adds none.
    hexRadius += std::max(0, RoundToInt(minDistance) - 3);
    int laid = 0;
    for (int q = -hexRadius; q <= hexRadius; ++q) {
        // These bounds also keep q + r within the radius, which makes a hexagon instead of a
        // rhombus. A radius of 2 visits 19 places.
        for (int r = std::max(-hexRadius, -q - hexRadius); r <= std::min(hexRadius, hexRadius - q); ++r) {
            if (!HasRoomFor(q, r, minDistance, castle)) continue;
            const Vec3 place = Place().ToWorld(AxialToLocal(q, r));
            auto tile = Instantiate(hexPrefab, place, Place().Rotation(), Object());
            tile->transform.SetLocalScale({});
            // Only tiles really laid are counted, so skipped places leave no pause in the wave of
            // growth.
            Tweens::Scale(tile, 1, growing).Delayed(apart * float(laid++));
        }
    }
}

// What has laid it does not set it off, nor does another shot of that turn, nor what crawls over it.
bool HexaArray::MaySetOff(const Ref<SceneObject>& shot) const {
    if (!shot) return true;
    if (shot == projectile) return false;
    auto flying = shot->Get<Projectile>();
    if (!flying) return true;
    // Sharing the turn matters for the IceBlasterProjectile alone.
    const bool isOfSameTurn = spawnTurnCounter >= 0 && spawnTurnCounter == flying->spawnTurnCounter;
    return !(flying->Is("IceBlasterProjectile") && isOfSameTurn) && !flying->Is("PoisonIvy") &&
           !flying->Is("Cockroach");
}

void HexaArray::Explode(Ref<SceneObject> projectileTriggered, bool isHelperProjectile,
                        float explosionRadiusIncreasePerLevelForHelper, std::optional<Vec2> triggerPosOverride) {
    // The order matters: a refused shot must not mark the cluster as started. Once it is marked,
    // later calls end here, so two clusters can't set each other off without end.
    if (!MaySetOff(projectileTriggered) || std::exchange(_explodeStarted, true)) return;
    const Vec2 shot = (projectileTriggered ? projectileTriggered->transform : Place()).Position().XY();
    trigger = {triggerPosOverride.value_or(shot), isHelperProjectile, explosionRadiusIncreasePerLevelForHelper};
    Start(Burst());
}

// Whoever hid it in the middle of its chain finds it going on.
void HexaArray::OnEnabled() {
    // Starts again from the stored trigger. Tiles that have burst are inactive, and Burst leaves
    // those out.
    if (_explodeStarted) Start(Burst());
}

Routine HexaArray::Burst() {
    const auto steps = float(level);
    auto rosters = UnitsController::Instance();
    auto units = UnitsHolder::Instance();
    const float health = trigger.isHelper && rosters ? rosters->GetAverageHealthForSide(playingSide) : 0;
    // For a helper the average health can raise the damage: at level 2 it is a fifth of that
    // health (0.05 * 2 + 0.1), unless the base damage is higher.
    const float damage = trigger.isHelper
                             ? std::max(projectileData->damage, health * (0.05f * steps + 0.1f))
                             : projectileData->damage * (1 + (units ? units->damageIncreasePerLevel : 0) * steps);
    const float radius = trigger.isHelper
                             ? projectileData->explosionRadius + trigger.radiusPerLevel * steps
                             : UnitsHolder::GetExplosionDistanceByLevel(projectileData->explosionRadius, level);

    auto tiles = Object()->Children();
    std::erase_if(tiles, [](const auto& tile) { return !tile->IsActive(); });
    std::ranges::sort(
        tiles, {}, [&](const auto& tile) { return (tile->transform.Position().XY() - trigger.from).LengthSquared(); });
    for (const auto& tile : tiles) {
        // Frames pass between tiles, so one may have been destroyed since the list was made.
        if (!tile) continue;
        BurstTile(tile->transform.Position().XY(), damage, radius);
        tile->SetActive(false);
        co_await NextFrame();
    }
    Destroy(Ref(Object()));
}

void HexaArray::BurstTile(Vec2 at, float damage, float radius) {
    const auto hits = Physics::AllInCircle(at, radius, castleMask);
    Blasts::ShowExplosion(*projectileData, at);
    VibrationsController::VibrateTiny();
    bool isCastleHit = false;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (auto unit = hit->Get<AgentHealth>()) unit->TakeDamage(damage, false);
        // Asked again because the damage just dealt may have destroyed what was hit.
        if (hit) Blasts::Cut(*hit, projectileData->desShape, at, radius, Random::Range(0.f, 360.f));
    }
    SetOffNeighbours(at, radius / 2);
    if (!isCastleHit) return;
    Blasts::LeaveSoot(at, radius, playingSide);
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
}

void HexaArray::SetOffNeighbours(Vec2 at, float distance) {
    // With a hexSize of 1 and a blast radius of 2, the distance is 1 and the reach 1.15.
    const float reach = 0.15f * hexSize + distance;
    for (const auto& hit : Physics::AllInCircle(at, reach, Layers::Mask({Layers::GooSplat}))) {
        if (!hit) continue;
        auto cluster = hit->GetInParents<HexaArray>();
        if (cluster && cluster != this) {
            // Hands on this tile's place, so the neighbour bursts outwards from where it was
            // reached, with the same helper settings but its own level.
            cluster->Explode(Object(), trigger.isHelper, trigger.radiusPerLevel, at);
        } else if (auto goo = hit->Get<GooSplatPoint>(); goo && !cluster && goo->playingSide != playingSide) {
            // Goo gets here only if it belongs to no cluster and to the other side.
            goo->OnHitByProjectile();
        }
    }
}
