#pragma once
#include <vector>

#include "engine/particles/particle_system.h"

// Smoke, fire and dust of a castle's machinery.
using Emitters = std::vector<Ref<ParticleSystem>>;

inline void Trigger(const Emitters& emitters, bool trigger) {
    for (const auto& emitter : emitters)
        if (emitter) trigger ? emitter->Play() : emitter->Stop();
}

// Particles a second, of each.
inline void SetRate(const Emitters& emitters, float rate) {
    for (const auto& emitter : emitters)
        if (emitter) emitter->emitter.rate = rate;
}

// The more a castle has suffered, from 0 to 1, the thicker is the smoke.
constexpr float SmokeAtFullDamage = 5;
