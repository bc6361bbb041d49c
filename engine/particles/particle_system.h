#pragma once
#include <span>
#include <vector>

#include "engine/math/random.h"
#include "engine/object/component.h"
#include "engine/particles/emitter.h"

// Smoke, sparks, leaves: an emitter that lives at its object's place. What it throws is
// only for the eye. It draws its chance from a source of its own, so that a battle without
// a screen goes the same way.
class ParticleSystem : public Component {
public:
    Emitter emitter;
    bool playsWhenEnabled = false;
    float simulationSpeed = 1;

    // Each also for the systems in the children.
    void Play();
    void Stop();  // what flies goes on
    void StopAndClear();
    // Emitting, or with living particles.
    bool IsAlive() const;
    bool IsPlaying() const { return isPlaying; }

    struct Particle {
        Vec2 position, velocity;
        float age, life, size, angle, spin;
        Color tint;
    };
    std::span<const Particle> Particles() const { return particles; }
    // As it looks now. Where it stays in the world the position is a world position, else
    // one in the emitter's space.
    float SizeOf(const Particle& particle) const;
    Color ColorOf(const Particle& particle) const;

    void OnEnabled() override;
    void OnFrame() override;

private:
    template <class Call>
    void ForAllBelow(Call call);
    void Advance(float seconds);
    void Emit(float from, float to);
    void Add();
    float Draw(Emitter::Span span) { return Random::ForTheEye().Range(span.low, span.high); }

    std::vector<Particle> particles;
    float time = 0, due = 0;  // since the start; the part of a particle that is still to come
    bool isPlaying = false;
};
