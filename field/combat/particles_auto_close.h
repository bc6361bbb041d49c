#pragma once
#include "engine/object/task.h"
#include "engine/particles/particle_system.h"

// Plays the particles of its object and hides it when they are gone, for the next one to use it.
class ParticlesAutoClose : public Component {
public:
    void OnWoken() override { _particle = Get<ParticleSystem>(); }
    Task<void> PlayParticle();

private:
    Ref<ParticleSystem> _particle;
};
