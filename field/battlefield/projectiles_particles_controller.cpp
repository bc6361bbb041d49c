#include "field/battlefield/projectiles_particles_controller.h"

#include "field/combat/particles_auto_close.h"

void ProjectilesParticlesController::Prepare(ParticleSystem& effect) {
    effect.Object()->Add<ParticlesAutoClose>();
    effect.Object()->SetActive(false);
}

// One that is still shown would be hidden too early by its former play.
bool ProjectilesParticlesController::IsIdle(const ParticleSystem& effect) const {
    return !effect.Object()->IsActive() && !effect.IsAlive();
}

Task<> ProjectilesParticlesController::Run(Ref<ParticleSystem> effect) {
    effect->StopAndClear();  // what flew when it was hidden
    effect->Object()->SetActive(true);
    return effect->Get<ParticlesAutoClose>()->PlayParticle();
}
