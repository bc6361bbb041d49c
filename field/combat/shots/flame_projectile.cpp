#include "field/combat/shots/flame_projectile.h"

#include "core/sound_players/sound_controller_secondary.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "engine/particles/particle_system.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/obstacles.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/projectile_castle_part_controller.h"
#include "player/catalogue/units_holder.h"
#include "ui/feel_controller.h"

void FlameProjectile::Init(int _directionToCheck, float _positionToStop, PlayingSide side, float damage,
                           std::shared_ptr<const Image> shape, int level, float radius) {
    constexpr float beyondCastle = 4;
    auto units = UnitsHolder::Instance();
    directionToCheck = _directionToCheck;
    positionToStop = _positionToStop;
    playingSide = side;
    desShape = std::move(shape);
    explosionDistance = UnitsHolder::GetExplosionDistanceByLevel(radius, level);
    damageProjectile = damage * (1 + (units ? units->damageIncreasePerLevel : 0) * float(level));
    if (auto castle = Blasts::CastleOf(OpponentOf(side))) {
        const Vec2 height = castle->GetMinMaxY();
        yDistanceToStop = height.y + beyondCastle;
        minYDistanceToStop = height.x - beyondCastle;
    }
    castleMask = Blasts::TargetsOf(side);
    DressUp();
    setExplosionDistance = stoppedMoving = hitHappened = false;
    untilLook = betweenLooks;
    initialized = true;
}

// No two look alike.
void FlameProjectile::DressUp() {
    auto pool = FlamethrowerPoolingController::Instance();
    Tweens::Kill(Ref(Object()));
    Place().SetLocalScale(Vec3::One() * Random::Range(1.25f, 2.5f));
    if (pool && spriteRend && !pool->flameSprites.empty()) {
        spriteRend->SetSprite(GetRandom(pool->flameSprites));
        spriteRend->SetColor(pool->flameColor.At(Random::Value()));
        spriteRend->SetFlipped(Random::Range(0, 2) == 0, false);
        spriteRend->material = nullptr;
    }
    if (!fireBallObject) return;
    fireBallObject->emitter.isLooping = true;
    fireBallObject->simulationSpeed = 1;
    fireBallObject->Play();
}

void FlameProjectile::SetAdrenalinEffect(int buffLevel) {
    const AdrenalinBuff buff(buffLevel);
    damageProjectile *= buff.damage;
    explosionDistance *= buff.radius;
    if (auto controller = ProjectileController::Instance(); controller && spriteRend)
        spriteRend->material = controller->adrenalinBuffProjectileMaterial;
}

void FlameProjectile::OnFrame() {
    for (float left = Time::Delta(); initialized && left > 0;) {
        const float step = std::min(left, untilLook);
        Place().SetPosition(Place().Position() + Place().Up() * (moveSpeed * step));
        left -= step;
        untilLook -= step;
        if (untilLook <= 0) LookAround();
    }
}

void FlameProjectile::LookAround() {
    untilLook = betweenLooks;
    const bool hasBurnt = TouchesCastle();
    if (hasBurnt) TriggerHit();
    CheckForGoo(0.8f * explosionDistance);
    if (Obstacles::StrikeShield(At(), checkerDistance, playingSide, damageProjectile) || hasBurnt || HasFlownPast())
        BurnOut();
}

bool FlameProjectile::TouchesCastle() {
    auto touched = Physics::InCircle(At(), checkerDistance, castleMask);
    if (!touched) return false;
    directHit = bool(touched->Get<AgentHealth>());
    if (directHit) theOneHit = touched;
    hits = Physics::AllInCircle(At(), explosionDistance, castleMask);
    const bool isWorthIt = std::ranges::any_of(hits, [](const auto& hit) {
        return hit->Object()->layer != Layers::Default || hit->template GetInParents<TowerGenerator>();
    });
    if (const int level = Blasts::MarkedLevelAt(At(), checkerDistance); isWorthIt && level >= 0)
        SetExplosionDistanceBasedOnPartLevel(level);
    return isWorthIt;
}

void FlameProjectile::SetExplosionDistanceBasedOnPartLevel(int castlePartLevel) {
    if (std::exchange(setExplosionDistance, true)) return;
    explosionDistance *= ProjectileCastlePartController::GetExplosionFactor(castlePartLevel);
}

bool FlameProjectile::HasFlownPast() const {
    const Vec2 at = At();
    const bool isBeyond = directionToCheck > 0 ? at.x >= positionToStop : at.x < positionToStop;
    return isBeyond || at.y > yDistanceToStop || at.y < minYDistanceToStop;
}

bool FlameProjectile::HurtUnit(const Collider& hit) const {
    constexpr float leastShare = 0.1f;
    auto health = hit.Get<AgentHealth>();
    const float distance = Distance(At(), hit.Place().Position().XY() + Vec2(0, Blasts::aboveFeet));
    const bool isDirect = directHit && theOneHit == &hit;
    if (!health || distance >= explosionDistance / 2) return false;
    const float share = Remap(distance, 0.4f * explosionDistance, 0.1f * explosionDistance, leastShare, 1);
    health->TakeDamage(damageProjectile * (isDirect ? 1 : std::clamp(share, leastShare, 1.f)), isDirect);
    return true;
}

void FlameProjectile::TriggerHit() {
    bool isCastleHit = false;
    Ref<CastleSway> sway;
    for (const auto& hit : hits) {
        if (!hit) continue;
        isCastleHit |= Blasts::IsOfCastle(*hit);
        if (!sway) sway = hit->GetInParents<CastleSway>();
        if (!HurtUnit(*hit) && Blasts::Cut(*hit, desShape, At(), explosionDistance, Random::Range(0.f, 1.f)))
            Blasts::LeaveSoot(At(), explosionDistance, playingSide);
    }
    auto pool = FlamethrowerPoolingController::Instance();
    if (!std::exchange(hitHappened, true) && pool && pool->TakeBlast()) {
        if (auto particles = ProjectilesParticlesController::Instance())
            particles->PlayParticle(ProjectileParticleEnums::mediumFireExplosion, At(), Vec3::One() * 0.7f);
        SoundControllerSecondary::Play(SoundTypeSecondary::fireExplosion, {.randomPitch = true});
    }
    if (!isCastleHit) return;
    using Impact = FeelController::FeelImpact;
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(Impact::Small);
    if (sway) sway->SimulateImpactAt(At(), Impact::Small, CastleSway::OfImpact);
}

void FlameProjectile::CheckForGoo(float distance) {
    Obstacles::BurstGoo(At(), distance, {Object(), playingSide}, true);
}

void FlameProjectile::BurnOut() {
    initialized = false;
    Tweens::Scale(Object(), 0, 0.2f).OnComplete([flame = Ref(this)] {
        if (flame) flame->StopMoving();
    });
}

void FlameProjectile::StopMoving() {
    if (std::exchange(stoppedMoving, true)) return;
    initialized = false;
    if (fireBallObject) {
        fireBallObject->emitter.isLooping = false;
        fireBallObject->simulationSpeed = 5;
        fireBallObject->Stop();
    }
    Start(ReturnLater());
}

// The next turn waits for its sparks, but no arrow points at them.
Routine FlameProjectile::ReturnLater() {
    ShotsInAir::Ticket ticket;
    ShotsInAir::End(Object());
    co_await Seconds(2);
    if (auto pool = FlamethrowerPoolingController::Instance()) pool->ReturnFlame(Object());
}
