// How a projectile strikes: what it touches, what its blast tears away, whom it hurts.
#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/obstacles.h"
#include "field/combat/projectile.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/projectile_castle_part_controller.h"
#include "ui/vibrations_controller.h"

namespace {

bool IsNear(const Collider& hit, Vec2 at, float squaredDistance) {
    return (hit.ClosestPoint(at) - at).LengthSquared() < squaredDistance;
}

// Whether a castle or the tower stands here. The ground below it must bear it.
bool CarriesWalls(float x) {
    constexpr float besideTower = 3;
    auto map = MapController::Instance();
    auto tower = TowerGenerator::Instance();
    if (map && map->isTowerLevel && tower && std::abs(tower->Place().Position().x - x) <= besideTower) return true;
    for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
        auto castle = Blasts::CastleOf(side);
        if (!castle) continue;
        const Vec2 foot = castle->GetMinMaxXBottom();
        if (foot == Vec2() || (x >= foot.x && x <= foot.y)) return true;
    }
    return false;
}

}  // namespace

bool Projectile::ProbeCastle() {
    const Vec2 at = ProbePoint();
    if (!Physics::InCircle(at, checkerDistance, castleMask)) return false;
    SetExplosionDistanceBasedOnPartLevel(
        Blasts::PartLevelAt(at + rb->Velocity().Normalized() * 0.1f, checkerDistance, playingSide));
    hits = Physics::AllInCircle(at, explosionDistance, castleMask);
    if (hits.empty()) return false;
    FindDirectHit(at);
    OnTouched();
    TriggerHit();
    return detectedHit;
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
    for (const auto& trail : trailParticles)
        if (trail) trail->Stop();
    Burst();
}

void Projectile::BurstWithin(float radius, bool cuts) {
    VibrationsController::VibrateMedium();
    Strike({.centre = ProbePoint(), .radius = radius, .strikesFar = true, .cuts = cuts});
}

void Projectile::Strike(const Blast& blast) {
    bool isCastleHit = false, isGroundHit = false, isAnythingCut = false;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (HurtUnit(*hit, blast)) continue;
        isAnythingCut |= blast.cuts && Cut(*hit, blast.centre, blast.radius);
        isGroundHit |= HitGround(*hit, blast);
        if (hit && hit->Object()->tag == "CastleBottomPart" && IsNear(*hit, blast.centre, 0.3f))
            OnCastleBottomHit(hit, playingSide, true, bottomCastleDmgMultiplier);
    }
    if (isAnythingCut && !isGroundHit) Blasts::LeaveSoot(blast.centre, blast.radius, playingSide);
    OnProjectileHit(isCastleHit, false);
    if (!isAnythingCut) return;
    CheckForGoo(0.4f * blast.radius, blast.centre);
    GlobalEvents::onCastleChunkDestroyed(playingSide);
}

bool Projectile::HurtUnit(const Collider& hit, const Blast& blast) {
    auto health = hit.Get<AgentHealth>();
    if (!health) return false;
    const bool isStruck = directHit && theOneHit == &hit && blast.blow == Blast::Blow::Direct;
    const float distance = Distance(blast.centre, hit.Place().Position().XY() + Vec2(0, Blasts::aboveFeet));
    if (distance >= blast.radius * blast.reach && !(isStruck && blast.strikesFar)) return false;
    const bool isDirect = isStruck || blast.blow == Blast::Blow::AllDirect;
    const float share = Remap(distance, 0.4f * blast.radius, 0.1f * blast.radius, blast.shareAtRim, 1);
    health->TakeDamage(damageProjectile * (isDirect ? 1 : std::clamp(share, blast.leastShare, 1.f)), isDirect);

    auto agent = hit.Get<Agent>();
    if (!agent || !blast.strikesFar) return true;
    if (auto sway = Blasts::SwayOf(agent->playingSide))
        sway->SimulateImpactAt(blast.centre, projectileData->impactFeedbackType, lastVelocity);
    OnHurt(*agent);
    return true;
}

bool Projectile::Cut(const Collider& hit, Vec2 at, float size) const {
    return Blasts::Cut(hit, desShape, at, size, Random::Range(0.f, 360.f));
}

bool Projectile::HitGround(const Collider& hit, const Blast& blast) const {
    if (hit.Object()->tag != "Terrain") return false;
    const bool isHit = IsNear(hit, blast.centre, 0.2f), isShaken = IsNear(hit, blast.centre, 1);
    auto ground = hit.GetInParents<CrateredGround>();
    if (ground && isShaken && CarriesWalls(blast.centre.x))
        ground->Crack(blast.centre);
    else if (ground && isHit)
        ground->ProjectileTerrainHit(blast.centre, blast.radius);
    return isHit;
}

void Projectile::OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier) {
    Blasts::HitCastleBottom(*bottom, shootingSide, canFlash, multiplier);
}

void Projectile::CheckForGoo(float distance, std::optional<Vec2> customPos, bool destroyProjectileOnHit,
                             bool overrideProjectileAsNull) {
    const Vec2 at = customPos.value_or(ProbePoint());
    const Obstacles::Burster shot{overrideProjectileAsNull ? nullptr : Ref(Object()), playingSide, isHelperProjectile,
                                  explosionRadiusIncreasePerLevelForHelper};
    const auto burst = Obstacles::BurstGoo(at, distance, shot);
    if (burst != Obstacles::Burst::Nothing && destroyProjectileOnHit)
        OnObstacleBurst(burst == Obstacles::Burst::Goo, at);
}

bool Projectile::CheckIfHitFreeze(float distance) const {
    return Obstacles::IsIceOf(playingSide, Place().Position().XY(), distance);
}

void Projectile::CustomStamp(float customDistance, Vec3 position) {
    const Vec2 at = position.XY();
    for (const auto& trail : trailParticles)
        if (trail) trail->Stop();
    Obstacles::StrikeShield(at, customDistance, playingSide, damageProjectile);
    hits = Physics::AllInCircle(at, explosionDistance, castleMask);
    Blasts::ShowExplosion(*projectileData, at);
    SoundController::Play(SoundType::DestroySpell, {.randomPitch = true});

    bool isCastleHit = false;
    const Blast blast{.centre = at, .radius = customDistance, .leastShare = 0.75f, .shareAtRim = 0.5f};
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (HurtUnit(*hit, blast)) continue;
        if (Cut(*hit, at, customDistance)) Blasts::LeaveSoot(at, customDistance, playingSide);
    }
    CheckForGoo(0.4f * customDistance, at);
    if (auto feel = FeelController::Instance(); feel && isCastleHit)
        feel->PlayImpactFeedback(projectileData->impactFeedbackType);
}
