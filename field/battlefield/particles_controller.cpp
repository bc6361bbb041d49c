#include "field/battlefield/particles_controller.h"

void ParticlesController::StopAllParticles() {
    for (ParticleData& record : particles)
        if (record.particlePrefab) record.particlePrefab->Stop();
}
