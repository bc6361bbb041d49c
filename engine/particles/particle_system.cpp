/*
 * Each frame first ages and moves the living particles and drops the dead ones, then gives birth
 * to those due in the time that has passed, so a new particle is first moved one frame later.
 * OnFrame calls Advance, which hands stretches of the emitter's own time to Emit, and Emit calls
 * Add for each birth. The clock includes the delay, so the emitter's own time is negative until
 * the delay is over. Play and the two stops reach the systems below as well, while OnEnabled
 * starts just this one.
 */
#include "engine/particles/particle_system.h"

#include <cmath>

#include "engine/math/numbers.h"

namespace {

Vec2 Towards(float degrees) { return {std::cos(ToRadians(degrees)), std::sin(ToRadians(degrees))}; }

}  // namespace

template <class Call>
void ParticleSystem::ForAllBelow(Call call) {
    // Inactive objects are included, so a stop also reaches a system whose object is switched off.
    for (Ref<ParticleSystem> system : Object()->GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included))
        call(*system);
}

void ParticleSystem::Play() {
    ForAllBelow([](ParticleSystem& system) {
        system.isPlaying = true;
        system.time = system.due = 0;
    });
}

void ParticleSystem::Stop() {
    ForAllBelow([](ParticleSystem& system) { system.isPlaying = false; });
}

void ParticleSystem::StopAndClear() {
    ForAllBelow([](ParticleSystem& system) {
        system.isPlaying = false;
        system.particles.clear();
    });
}

bool ParticleSystem::IsAlive() const {
    for (Ref<ParticleSystem> system : Object()->GetAllInChildren<ParticleSystem>())
        if (system->isPlaying || !system->particles.empty()) return true;
    return false;
}

float ParticleSystem::SizeOf(const Particle& particle) const {
    return emitter.sizeOverLife.Keys().empty() ? particle.size
                                               : particle.size * emitter.sizeOverLife.At(particle.age / particle.life);
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
    return particle.tint * emitter.colorOverLife.At(particle.age / particle.life);
}

void ParticleSystem::OnEnabled() {
    if (!playsWhenEnabled) return;
    isPlaying = true;
    time = due = 0;
}

void ParticleSystem::OnFrame() {
    if (isPlaying || !particles.empty()) Advance(Time::Delta() * simulationSpeed);
}

void ParticleSystem::Advance(float seconds) {
    // Dividing, rather than subtracting, keeps a long frame from turning the flight around: a drag
    // of 2 over 0.5 seconds halves the velocity.
    float slower = 1 / (1 + seconds * emitter.drag);
    std::erase_if(particles, [&](Particle& p) {
        p.age += seconds;
        p.velocity.y -= emitter.gravity * seconds;
        p.velocity *= slower;
        p.position += p.velocity * seconds;
        p.angle += p.spin * seconds;
        if (emitter.pointsAhead) p.angle = ToDegrees(std::atan2(p.velocity.y, p.velocity.x));
        return p.age >= p.life;
    });
    if (!isPlaying) return;

    float before = time - emitter.delay;
    time += seconds;
    float now = time - emitter.delay;
    // One frame may cross the end of a round, even several times. With a duration of 1 and no
    // delay, going from 0.9 to 1.2 emits 0.9 to 1 and then 0 to 0.2. The delay isn't waited for
    // again. A duration of 0 must stay out, as the loop would never end.
    while (emitter.isLooping && now >= emitter.duration && emitter.duration > 0) {
        Emit(before, emitter.duration);
        before = 0;
        now -= emitter.duration;
        time -= emitter.duration;
    }
    Emit(before, std::min(now, emitter.duration));
    if (!emitter.isLooping && now >= emitter.duration) isPlaying = false;
}

// All that is born between two moments of the emitter's own time.
void ParticleSystem::Emit(float from, float to) {
    for (const Emitter::Burst& burst : emitter.bursts)
        if (burst.time >= from && burst.time < to)
            for (int i = 0; i < burst.count; ++i) Add();
    // Time within the delay doesn't count. A rate of 25 over 0.05 seconds adds 1.25: one is born
    // and 0.25 waits for the next frame.
    due += emitter.rate * std::max(0.f, to - std::max(from, 0.f));
    for (; due >= 1; --due) Add();
}

void ParticleSystem::Add() {
    // A birth that finds no room is lost, not put off, since Emit has counted it already.
    if (int(particles.size()) >= emitter.mostParticles) return;
    RandomSource& chance = Random::ForTheEye();
    float direction = emitter.direction + chance.Range(-emitter.spread, emitter.spread);
    Vec2 offset;
    switch (emitter.shape) {
        case Emitter::Shape::Point:
            break;
        case Emitter::Shape::Disc:
        case Emitter::Shape::Rim: {
            offset = emitter.shape == Emitter::Shape::Disc ? chance.InsideUnitCircle() * emitter.radius
                                                           : Towards(chance.Range(0.f, 360.f)) * emitter.radius;
            // Outwards from the middle takes the place of the emitter's direction here.
            direction = ToDegrees(std::atan2(offset.y, offset.x)) + chance.Range(-emitter.spread, emitter.spread);
            break;
        }
        case Emitter::Shape::Box:
            offset = emitter.extent * Vec2{chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f)};
            break;
    }
    Particle p{emitter.offset + offset,
               Towards(direction) * Draw(emitter.speed),
               0,
               std::max(Draw(emitter.life), 0.01f),
               Draw(emitter.size),
               Draw(emitter.angle),
               Draw(emitter.spin),
               LerpUnclamped(emitter.tintFrom, emitter.tintTo, chance.Value())};
    // Converted once at birth, so later moves of the object don't carry the particle along. A
    // mirrored object has a negative scale, which must not reach the size.
    if (emitter.staysInWorld) {
        const Transform& place = Place();
        p.position = place.ToWorld(p.position).XY();
        p.velocity = place.DirectionToWorld(p.velocity).XY();
        p.size *= std::abs(place.Scale().x);
        p.angle += place.Angle();
    }
    // Advance won't turn it before the next frame, so it has to start out turned.
    if (emitter.pointsAhead) p.angle = ToDegrees(std::atan2(p.velocity.y, p.velocity.x));
    particles.push_back(p);
}
