/*
 * Ties the shared effect pool to projectile particle types: it supplies the texts for duplicate
 * and unknown types, and overrides how an effect is judged idle, prepared and run.
 */
#pragma once
#include "field/battlefield/effect_pool.h"
#include "player/catalogue/projectile_particle_enums.h"

using ProjectileParticleData = EffectRecord<ProjectileParticleEnums>;

// The effects of hits. Each is hidden two seconds after its play, whatever still flies about.
class ProjectilesParticlesController : public EffectPool<ProjectilesParticlesController, ProjectileParticleEnums> {
protected:
    const char* DuplicateMessage() const override { return "Duplicate projectile particle type {0} on {1}."; }
    const char* UnknownMessage() const override {
        return "Projectile particle type {0} not found in particle data map.";
    }
    bool IsIdle(const ParticleSystem& effect) const override;
    void Prepare(ParticleSystem& effect) override;
    Task<> Run(Ref<ParticleSystem> effect) override;
};

// Keeps files that include this from instantiating the pool themselves; one source file must hold
// the matching explicit instantiation.
extern template class EffectPool<ProjectilesParticlesController, ProjectileParticleEnums>;
