#include <benchmark/benchmark.h>

#include "engine/shape/spline.h"
#include "engine/shape/triangulate.h"

// The ground of a battle after a hit: its line of 260 points and the earth below it.
static void GroundAfterAHit(benchmark::State& state) {
    Spline ground;
    for (int i = 0; i < 260; ++i) ground.Add({Vec2{float(i), std::sin(i * 0.2f) * 4}});
    for (int i = 0; i < 260; ++i) ground.Smooth(i);
    for (auto _ : state) {
        auto line = ground.Flatten(0.02f);
        line.push_back({260, -30});
        line.push_back({0, -30});
        benchmark::DoNotOptimize(Triangulate(line));
    }
}
BENCHMARK(GroundAfterAHit)->Unit(benchmark::kMicrosecond);
