/*
 * Measures a frame with 20 systems of 100 particles each, whose lives of a million seconds keep
 * the number steady for the whole run.
 */
#include <benchmark/benchmark.h>

#include "engine/object/frame.h"
#include "engine/particles/particle_system.h"

static void FrameWith2000Particles(benchmark::State& state) {
    for (int i = 0; i < 20; ++i) {
        auto system = SceneObject::Create("smoke")->Add<ParticleSystem>();
        system->emitter.bursts = {{0, 100}};
        system->emitter.life = {1e6, 1e6};
        system->emitter.speed = {1, 3};
        system->Play();
    }
    for (auto _ : state) Frame::Run(1 / 60.);
    Frame::Reset();
}
BENCHMARK(FrameWith2000Particles)->Unit(benchmark::kMicrosecond);
