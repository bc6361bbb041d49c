#include "field/combat/projectile_trail.h"

#include "field/battlefield/particles_controller.h"
#include "field/combat/trail_controller.h"

void ProjectileTrail::OnStarted() {
    auto particles = ParticlesController::Instance();
    if (particles && particles->smokeParticle) trail = Instantiate(particles->smokeParticle, Place().Position());
}

void ProjectileTrail::OnLateFrame() {
    if (trail) trail->transform.SetPosition(Place().Position());
}

void ProjectileTrail::OnDestroyed() {
    if (!trail) return;
    if (auto smoke = trail->Get<TrailController>()) smoke->TriggerDestroy();
}
