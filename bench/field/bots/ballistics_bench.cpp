#include <benchmark/benchmark.h>

#include "field/bots/ballistics.h"

namespace {

// An opponent that looks for a way over a hill asks for dozens of them in one frame.
void SolveArcs(benchmark::State& state) {
    float x = 0;
    for (auto _ : state) {
        Vec3 velocity;
        x = x < 30 ? x + 0.01f : 0;
        benchmark::DoNotOptimize(
            Ballistics::SolveArcAtFixedSpeedReversible({40, 3}, Vec3(x, 8), 25, false, velocity, 9.81f, false));
        benchmark::DoNotOptimize(velocity);
    }
}
BENCHMARK(SolveArcs);

}  // namespace
