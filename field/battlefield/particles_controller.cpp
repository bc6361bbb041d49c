#include "field/battlefield/particles_controller.h"

#include "core/initialization_controller.h"

// Nothing plays before the game has begun.
void ParticlesController::OnWoken() {
    if (auto first = Instance()) first->smokeParticle = smokeParticle;  // its own has gone with the last scene
    EffectPool::OnWoken();
    InitializationController::OnInitializationComplete.Add(this, &ParticlesController::StopAllParticles);
}

void ParticlesController::StopAllParticles() {
    for (ParticleData& record : particles)
        if (record.particlePrefab) record.particlePrefab->Stop();
}
