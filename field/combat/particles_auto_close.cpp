#include "field/combat/particles_auto_close.h"

Task<void> ParticlesAutoClose::PlayParticle() {
    if (!_particle) _particle = Get<ParticleSystem>();
    _particle->Play();
    co_await Seconds(2);
    Object()->SetActive(false);
}
