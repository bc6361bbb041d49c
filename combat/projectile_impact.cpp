// How a projectile strikes: what it touches, what its blast tears away, whom it hurts.
#include "battle/battle_controller.h"
#include "battle/units_controller.h"
#include "battlefield/particles_controller.h"
#include "battlefield/projectiles_particles_controller.h"
#include "battlefield/tobrin_procedural_terrain.h"
#include "battlefield/water_level_terrain_gen.h"
#include "castle/castle_bottom.h"
#include "castle/castle_maker.h"
#include "castle/castle_manager.h"
#include "castle/castle_sway.h"
#include "castle/castle_upgrade_data.h"
#include "combat/agent.h"
#include "combat/agent_health.h"
#include "combat/confusion.h"
#include "combat/projectile.h"
#include "combat/projectile_castle_part_controller.h"
#include "combat/projectile_damage_show_controller.h"
#include "core/sound_players/sound_controller.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "ui/vibrations_controller.h"

namespace {

constexpr float aboveFeet = 0.6f;  // the middle of a unit

PlayingSide Other(PlayingSide side) { return side == PlayingSide::Player ? PlayingSide::Enemy : PlayingSide::Player; }

Ref<CastleManager> CastleOf(PlayingSide side) {
    auto battle = BattleController::Instance();
    return battle ? battle->castles[size_t(side)] : nullptr;
}

Ref<CastleSway> SwayOf(PlayingSide side) {
    auto castle = CastleOf(side);
    return castle ? castle->GetInParents<CastleSway>() : nullptr;
}

bool IsOfCastle(const Collider& hit) {
    return hit.Object()->layer != Layers::Default && hit.Object()->layer != Layers::Ground;
}

bool IsNear(const Collider& hit, Vec2 at, float squaredDistance) {
    return (hit.ClosestPoint(at) - at).LengthSquared() < squaredDistance;
}

// Whether the foot of a castle stands here. The ground below it must bear it.
bool CarriesCastle(float x) {
    for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
        auto castle = CastleOf(side);
        if (!castle) continue;
        const Vec2 foot = castle->GetMinMaxXBottom();
        if (foot == Vec2() || (x >= foot.x && x <= foot.y)) return true;
    }
    return false;
}

}  // namespace

// Between two frames a fast one comes far. It strikes what it met first, however long a frame is.
bool Projectile::HasReachedCastle() {
    const Vec2 from = std::exchange(probedUntil, ProbePoint()), way = probedUntil - from;
    const float pace = std::max(checkerDistance, 0.1f);
    const int steps = std::clamp(int(std::ceil(way.Length() / pace)), 1, 50);
    for (int i = 1; i <= steps; ++i) {
        const Vec2 ahead = way * (float(i) / float(steps) - 1);
        if (!Physics::InCircle(probedUntil + ahead, checkerDistance, castleMask)) continue;
        if (i < steps) Place().SetPosition(Place().Position() + ahead);
        return true;
    }
    return false;
}

bool Projectile::ProbeCastle() {
    const Vec2 at = ProbePoint();
    SetExplosionDistanceBasedOnPartLevel(PartLevelAt(at + rb->Velocity().Normalized() * 0.1f));
    hits = Physics::AllInCircle(at, explosionDistance, castleMask);
    if (hits.empty()) return false;
    FindDirectHit(at);
    TriggerHit();
    return true;
}

int Projectile::PartLevelAt(Vec2 point) const {
    int level = 0;
    float nearest = Physics::Unlimited;
    for (const auto& mark : Physics::AllInCircle(point, checkerDistance, Layers::Mask({Layers::CastleUpgradeData}))) {
        auto part = mark->Get<CastleUpgradeData>();
        const float distance = Distance(mark->Place().Position().XY(), point);
        if (!part || distance >= nearest) continue;
        nearest = distance;
        level = part->index;
    }
    if (nearest < Physics::Unlimited) return level;
    auto castle = CastleOf(Other(playingSide));
    return castle && castle->castleMaker ? castle->castleMaker->GetBottomPartAverageUpgradeLevel() : level;
}

void Projectile::SetExplosionDistanceBasedOnPartLevel(int castlePartLevel) {
    if (std::exchange(setExplosionDistance, true)) return;
    explosionDistance *= ProjectileCastlePartController::GetExplosionFactor(castlePartLevel);
}

void Projectile::FindDirectHit(Vec2 at) {
    directHit = false;
    theOneHit = nullptr;
    float nearest = checkerDistance;
    for (const auto& hit : hits) {
        const float distance = Distance(hit->ClosestPoint(at), at);
        if (distance > nearest || !hit->Get<AgentHealth>()) continue;
        nearest = distance;
        theOneHit = hit;
        directHit = true;
    }
}

void Projectile::TriggerHit() {
    PlayEndEffects(false);
    if (std::exchange(detectedHit, true)) return;
    if (Is("Breacher")) {
        Start(Breach());
        return;
    }
    VibrationsController::VibrateMedium();
    const bool catchesUnit =
        std::ranges::any_of(hits, [](auto& hit) { return hit && hit->template Get<AgentHealth>(); });
    const float growth = Is("Sniper Ball") && catchesUnit ? 3 : 1;
    Strike({ProbePoint(), explosionDistance * growth, 0.1f, true});
}

void Projectile::Strike(const Blast& blast) {
    bool isCastleHit = false, isGroundHit = false, isAnythingCut = false;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= IsOfCastle(*hit);
        if (HurtUnit(*hit, blast)) continue;
        isAnythingCut |= Cut(*hit, blast.centre, blast.radius);
        isGroundHit |= HitGround(*hit, blast);
        if (hit && hit->Object()->tag == "CastleBottomPart" && IsNear(*hit, blast.centre, 0.3f))
            OnCastleBottomHit(hit, playingSide, true, bottomCastleDmgMultiplier);
    }
    auto marks = ProjectileDamageShowController::Instance();
    if (marks && !isGroundHit) marks->SpawnIndicator(blast.centre, blast.radius, playingSide);
    OnProjectileHit(isCastleHit, false);
    if (isAnythingCut) GlobalEvents::onCastleChunkDestroyed(playingSide);
}

bool Projectile::HurtUnit(const Collider& hit, const Blast& blast) {
    auto health = hit.Get<AgentHealth>();
    if (!health) return false;
    const bool isDirect = directHit && theOneHit == &hit;
    const float distance = Distance(blast.centre, hit.Place().Position().XY() + Vec2(0, aboveFeet));
    if (distance >= blast.radius / 2 && !(isDirect && blast.strikesFar)) return false;
    const float share = Remap(distance, 0.4f * blast.radius, 0.1f * blast.radius, blast.leastShare, 1);
    health->TakeDamage(damageProjectile * (isDirect ? 1 : std::clamp(share, blast.leastShare, 1.f)), isDirect);

    auto agent = hit.Get<Agent>();
    if (!agent) return true;
    if (auto sway = SwayOf(agent->playingSide))
        sway->SimulateImpactAt(blast.centre, projectileData->impactFeedbackType, lastVelocity);
    if (Is("Confuser") && !health->dead && !agent->Get<Confusion>()) agent->Object()->Add<Confusion>();
    return true;
}

bool Projectile::Cut(const Collider& hit, Vec2 at, float size) const {
    auto walls = hit.GetInParents<DestructibleSprite>();
    if (walls) walls->Press(desShape, at, {size, size}, Random::Range(0.f, 360.f));
    return bool(walls);
}

bool Projectile::HitGround(const Collider& hit, const Blast& blast) const {
    if (hit.Object()->tag != "Terrain" || !IsNear(hit, blast.centre, 0.2f)) return false;
    if (CarriesCastle(blast.centre.x)) return true;
    if (auto land = hit.GetInParents<TobrinProceduralTerrain>())
        land->ProjectileTerrainHit(blast.centre, blast.radius);
    else if (auto sea = hit.GetInParents<WaterLevelTerrainGen>())
        sea->ProjectileTerrainHit(blast.centre, blast.radius);
    return true;
}

void Projectile::OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier) {
    const PlayingSide side = shootingSide == PlayingSide::Enemy ? PlayingSide::Player : PlayingSide::Enemy;
    GlobalEvents::onBottomPartHit(side, multiplier);
    auto castle = CastleOf(side);
    if (!canFlash || !castle) return;
    const bool hasHelpers = std::ranges::any_of(castle->general_helperItems, [](auto& item) { return bool(item); });
    if (auto base = bottom->GetInParents<CastleBottom>(); base && hasHelpers) base->FlashRed(0.08f, 0.03f, 0.12f, 1);
}

// Bores three holes along its flight.
Routine Projectile::Breach() {
    constexpr int blasts = 3;
    constexpr float apart = 3, narrowing = 0.35f;
    const Vec2 start = ProbePoint(), direction = rb->Velocity().Normalized();
    destroyed = true;
    Vanish();
    for (int i = 0; i < blasts; ++i) {
        const Blast blast{start + direction * (apart * float(i)), explosionDistance, 0.75f, false};
        const float cut = blast.radius * (1 - narrowing * float(i) / blasts);
        if (auto sounds = SoundController::Instance())
            sounds->PlaySoundEffect(SoundType::ElectricExplosion, {.randomPitchFixedValues = true});
        if (projectileData->particleType != ParticleEnums::none)
            PlayExplosionParticle(blast.centre);
        else if (auto particles = ProjectilesParticlesController::Instance())
            particles->PlayParticle(ProjectileParticleEnums::electricExplosion, blast.centre, {});
        PlayEndEffects(false);
        VibrationsController::VibrateTiny();

        bool isCastleHit = false;
        hits = Physics::AllInCircle(blast.centre, blast.radius, castleMask);
        for (const auto& hit : hits) {
            if (!hit) continue;
            isCastleHit |= IsOfCastle(*hit);
            if (HurtUnit(*hit, blast) || !Cut(*hit, blast.centre, cut)) continue;
            if (auto marks = ProjectileDamageShowController::Instance())
                marks->SpawnIndicator(blast.centre, cut, playingSide);
        }
        if (auto feel = FeelController::Instance(); feel && isCastleHit)
            feel->PlayImpactFeedback(projectileData->impactFeedbackType);
        co_await Seconds(0.2f);
    }
    GlobalEvents::onCastleChunkDestroyed(playingSide);
    co_await LeaveBattle();
}
