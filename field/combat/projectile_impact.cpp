// How a projectile strikes: what it touches, what its blast tears away, whom it hurts.
#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/obstacles.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/goo_splat_projectile.h"
#include "field/combat/shots/infection_projectile.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/confusion.h"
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

// Between two frames a fast one comes far. It strikes what it met first, however long a frame is.
bool Projectile::HasReachedCastle() {
    const Vec2 way = probedUntil - probedFrom;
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
    if (!Is("Cockroach") && !Is("PoisonIvy"))
        SetExplosionDistanceBasedOnPartLevel(
            Blasts::PartLevelAt(at + rb->Velocity().Normalized() * 0.1f, checkerDistance, playingSide));
    hits = Physics::AllInCircle(at, explosionDistance, castleMask);
    if (hits.empty()) return false;
    FindDirectHit(at);
    if (!slideOnGround) ReleaseFollowUp();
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

// What some kinds call down on the place that they have touched.
void Projectile::ReleaseFollowUp() {
    auto strikes = PowerUpsController::instance;
    const Vec2 at = Place().Position().XY();
    // A beam or a ship comes over what was struck, not beside it.
    const Vec2 inside = at + Vec2(rb->Velocity().Normalized().x * explosionDistance * 0.75f, 0);
    if (strikes && Is("AirStrike")) strikes->TriggerAirStrikeFromUnit(level, at, playingSide);
    if (strikes && Is("IceBlasterProjectile"))
        strikes->TriggerFreeze(level, at, playingSide, Object(), explosionDistance);
    if (strikes && Is("AirLaser") && !std::exchange(triggeredAirLaserFollowUp, true))
        strikes->TriggerAirLaser(level, inside, playingSide);
    if (strikes && Is("Pirate") && !std::exchange(pirateShipSpawned, true))
        strikes->TriggerPirateShip(level, inside, playingSide);
    if (auto infection = Get<InfectionProjectile>(); infection && Is("Infection")) {
        spawnsInfection = true;
        infection->TriggerInfection(projectileData, this);
    }
}

void Projectile::TriggerHit() {
    if (slideOnGround) {
        const bool isGround =
            std::ranges::any_of(hits, [](auto& hit) { return hit && hit->Object()->tag == "Terrain"; });
        if (!isGround || detectedHit) return;
        rb->SetVelocity({});
        rb->SetGravityScale(0);
        isSlidingOnGround = detectedHit = true;
        if (projectileVisual && projectileVisual->Parent()) projectileVisual->Parent()->transform.SetRotation({});
        return;
    }
    PlayEndEffects(false);
    if (std::exchange(detectedHit, true)) return;
    for (const auto& trail : trailParticles)
        if (trail) trail->Stop();
    if (auto particles = ParticlesController::Instance(); particles && (Is("AirStrike") || Is("AirLaser")))
        particles->PlayParticle(ParticleEnums::airStrikeIndicator, Place().Position());
    if (BeginSeries()) return;

    VibrationsController::VibrateMedium();
    const bool catchesUnit =
        std::ranges::any_of(hits, [](auto& hit) { return hit && hit->template Get<AgentHealth>(); });
    const float growth = Is("Sniper Ball") && catchesUnit ? 3 : 1;
    Strike({.centre = ProbePoint(), .radius = explosionDistance * growth, .strikesFar = true});
}

void Projectile::Strike(const Blast& blast) {
    bool isCastleHit = false, isGroundHit = false, isAnythingCut = false;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (HurtUnit(*hit, blast)) continue;
        isAnythingCut |= Cut(*hit, blast.centre, blast.radius);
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
    const float share = Remap(distance, 0.4f * blast.radius, 0.1f * blast.radius, blast.leastShare, 1);
    health->TakeDamage(damageProjectile * (isDirect ? 1 : std::clamp(share, blast.leastShare, 1.f)), isDirect);

    auto agent = hit.Get<Agent>();
    if (!agent || !blast.strikesFar) return true;
    if (auto sway = Blasts::SwayOf(agent->playingSide))
        sway->SimulateImpactAt(blast.centre, projectileData->impactFeedbackType, lastVelocity);
    if (Is("Confuser") && !health->dead && !agent->Get<Confusion>()) agent->Object()->Add<Confusion>();
    return true;
}

bool Projectile::Cut(const Collider& hit, Vec2 at, float size) const {
    return Blasts::Cut(hit, desShape, at, size, Random::Range(0.f, 360.f));
}

bool Projectile::HitGround(const Collider& hit, const Blast& blast) const {
    if (hit.Object()->tag != "Terrain" || !IsNear(hit, blast.centre, 0.2f)) return false;
    if (CarriesWalls(blast.centre.x)) return true;
    // Splinters come in numbers: they burn the grass, and dig no pits.
    constexpr float leastToDig = 1.12f;
    auto ground = hit.GetInParents<CrateredGround>();
    if (ground && projectileData->explosionRadius >= leastToDig)
        ground->ProjectileTerrainHit(blast.centre, blast.radius);
    else if (ground)
        ground->SpawnRandomExplosionDecal(blast.centre, blast.radius);
    return true;
}

void Projectile::OnCastleBottomHit(Ref<Collider> bottom, PlayingSide shootingSide, bool canFlash, float multiplier) {
    Blasts::HitCastleBottom(*bottom, shootingSide, canFlash, multiplier);
}

void Projectile::CheckForGoo(float distance, std::optional<Vec2> customPos, bool destroyProjectileOnHit,
                             bool overrideProjectileAsNull) {
    if (dynamic_cast<GooSplatProjectile*>(this)) return;
    const Vec2 at = customPos.value_or(ProbePoint());
    const Obstacles::Burster shot{overrideProjectileAsNull ? nullptr : Ref(Object()), playingSide, isHelperProjectile,
                                  explosionRadiusIncreasePerLevelForHelper};
    const auto burst = Obstacles::BurstGoo(at, distance, shot);
    if (burst == Obstacles::Burst::Nothing || !destroyProjectileOnHit) return;

    auto strikes = PowerUpsController::instance;
    if (strikes && Is("AirLaser") && burst == Obstacles::Burst::Goo && !std::exchange(triggeredAirLaserFollowUp, true))
        strikes->TriggerAirLaser(level, at, playingSide);
    if (strikes && Is("Pirate") && !std::exchange(pirateShipSpawned, true))
        strikes->TriggerPirateShip(level, Place().Position().XY(), playingSide);
    else if (!Is("Cockroach"))
        OnProjectileHit(false, false);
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
    const Blast blast{.centre = at, .radius = customDistance, .leastShare = 0.75f};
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
