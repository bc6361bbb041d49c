#pragma once
#include "field/battlefield/effect_pool.h"
#include "player/catalogue/particle_enums.h"

using ParticleData = EffectRecord<ParticleEnums>;

// The effects of the battle and the menu, for anybody to play:
//
//   if (auto particles = ParticlesController::Instance()) particles->PlayParticle(ParticleEnums::legHit, foot);
class ParticlesController : public EffectPool<ParticlesController, ParticleEnums> {
public:
    Ref<SceneObject> smokeParticle;  // the trail of a projectile, kept here for those who fire

    // Only what is not yet playing can be stopped: the templates.
    void StopAllParticles();

    void OnWoken() override;
};

extern template class EffectPool<ParticlesController, ParticleEnums>;
