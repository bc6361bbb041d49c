// What the ground, the bots and the tweens call thousands of times.
#include <benchmark/benchmark.h>

#include "engine/math/curve.h"
#include "engine/math/perlin.h"
#include "engine/math/random.h"

static void DrawNumber(benchmark::State& state) {
    // DoNotOptimize keeps the compiler from dropping a result that nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(Random::Range(0, 100));
}
BENCHMARK(DrawNumber);

static void SampleNoiseOfThePlane(benchmark::State& state) {
    double x = 0;
    // Moving on by 0.1 each time samples new places instead of one point over and over.
    for (auto _ : state) benchmark::DoNotOptimize(PerlinNoise(x += 0.1, 0.7));
}
BENCHMARK(SampleNoiseOfThePlane);

static void ReadCurve(benchmark::State& state) {
    Curve curve({{0, 0}, {0.3f, 2}, {0.6f, 1}, {1, 3}});
    float t = 0;
    // Climbs in steps of 0.01 to about 1 and falls back to 0, so all three stretches between the
    // keys are read.
    for (auto _ : state) benchmark::DoNotOptimize(curve.At(t = t < 1 ? t + 0.01f : 0));
}
BENCHMARK(ReadCurve);
