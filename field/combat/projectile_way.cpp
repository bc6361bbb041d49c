// What a projectile meets on its way before it strikes: gates and crates, shields and portals.
#include "core/sound_players/sound_controller_secondary.h"
#include "field/battle/feats.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/obstacles.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/ground_boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots_in_air.h"
#include "ui/vibrations_controller.h"

void Projectile::GoAlongWay(LayerMask things) {
    const Vec2 way = probedUntil - probedFrom;
    const float pace = std::max(checkerDistance, 0.1f);
    const int steps = std::clamp(int(std::ceil(way.Length() / pace)), 1, 50);
    const Vec3 end = Place().Position();
    for (int i = 1; i <= steps; ++i) {
        const Vec2 back = way * (float(i) / float(steps) - 1);
        if (!Physics::InCircle(probedUntil + back, checkerDistance, things)) continue;
        if (i < steps) Place().SetPosition(end + back);
        if (MeetThings()) return;
        if (i < steps) Place().SetPosition(end);
    }
}

bool Projectile::MeetThings() {
    if (PassesCastles()) return ProbePowerUps();
    return ProbeCastle() || ProbePowerUps() || ProbeShields() || ProbePortals();
}

bool Projectile::ProbePowerUps() {
    auto met = Physics::InCircle(ProbePoint(), checkerDistance, Layers::Mask({Layers::PowerUp}));
    if (!met) return false;
    if (auto gate = met->GetInParents<PowerUp>()) {
        PassGate(gate);
    } else if (auto crate = met->GetInParents<BoostPowerUp>()) {
        auto strikes = PowerUpsController::instance;
        if (crate->boostType == Boosts::meteorStrike && strikes) strikes->TriggerMeteorStrike(level, playingSide);
        if (crate->boostType == Boosts::explosionRadiusUp) SetExplosionDamage();
        if (crate->boostType == Boosts::damageUp && ShotsInAir::instance)
            for (const auto& flying : std::vector(ShotsInAir::instance->projectiles))
                if (auto projectile = flying ? flying->Get<Projectile>() : nullptr) projectile->SetDoubleDamage();
        crate->DetectHit();
        Feats::onPowerUpTaken();
    } else if (auto portal = met->GetInParents<GroundBoostPowerUp>(); portal && portal->CheckPowerUp(Object())) {
        if (portal->type == GroundBoostPowerUpType::ExplosionIncrease)
            SetExplosionDamage();
        else
            SetDoubleDamage();
    }
    return destroyed;
}

void Projectile::PassGate(Ref<PowerUp> gate) {
    VibrationsController::VibrateTiny();
    const int change = gate->CheckPowerUp(Object());
    if (change == 0) return;
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(change > 0 ? ParticleEnums::magicGreenExplosion : ParticleEnums::magicRedExplosion,
                                Place().Position());
    if (change > 0) {
        Duplicate(gate);
        SoundControllerSecondary::Play(SoundTypeSecondary::doubleGatesSound, {.randomPitch = true});
        Feats::onProjectileDuplicated();
        return;
    }
    OnRejected();
}

bool Projectile::ProbeShields() {
    if (!Obstacles::StrikeShield(ProbePoint(), checkerDistance, playingSide, damageProjectile)) return false;
    OnProjectileHit(false, false);
    return true;
}

bool Projectile::ProbePortals() {
    auto portal = Obstacles::FindPortal(ProbePoint(), checkerDistance, playingSide);
    if (!portal) return false;
    portalEntryVfxPos = ProbePoint();
    // Its end will stop it, and the portal must know how it came.
    AddProjectileToPortal(portal);
    OnProjectileHit(false, true);
    return true;
}

void Projectile::AddProjectileToPortal(Ref<PortalSpawnable> portal) {
    const Vec2 velocity = rb->Velocity(),
               direction = velocity.Length() < 0.001f ? Vec2::Right() : velocity.Normalized();
    // Back to where it came from.
    portal->AddProjectileReflectionData({.data = projectileData,
                                         .direction = -direction,
                                         .force = initialForce,
                                         .level = level,
                                         .side = portal->playingSide,
                                         .isComingFromPortal = true,
                                         .boost = currentBoostEffect});
}
