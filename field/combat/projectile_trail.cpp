#include "field/combat/projectile_trail.h"

#include "engine/particles/particle_system.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/trail_controller.h"

void ProjectileTrail::OnStarted() {
    auto particles = ParticlesController::Instance();
    if (!particles || !particles->smokeParticle) return;
    trail = Instantiate(particles->smokeParticle, Place().Position());
    if (auto projectile = Get<Projectile>()) projectile->trailParticles.push_back(trail->Get<ParticleSystem>());
}

void ProjectileTrail::OnLateFrame() {
    if (trail) trail->transform.SetPosition(Place().Position());
}

void ProjectileTrail::OnDestroyed() {
    if (!trail) return;
    if (auto smoke = trail->Get<TrailController>()) smoke->TriggerDestroy();
}
