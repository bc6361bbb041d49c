#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/app/application.h"
#include "engine/draw/camera.h"
#include "tests/scenes/castle/castle_yard.h"

namespace {

using Clock = std::chrono::steady_clock;

double Milliseconds(Clock::time_point since) {
    return std::chrono::duration<double, std::milli>(Clock::now() - since).count();
}

// Both castles of a match, from their grids to walls that can be shot at. What counts is also the longest frame: the
// screen must not freeze while the match is being found.
void BuildAndBakeBothCastles(benchmark::State& state) {
    double longest = 0;
    for (auto _ : state) {
        state.PauseTiming();
        Frame::Reset();
        CastleYard yard;
        state.ResumeTiming();
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy}) {
            auto start = Clock::now();
            auto castle = yard.Build({0, 0}, yard.Grown(21, side == PlayingSide::Player ? 3 : 5), side);
            longest = std::max(longest, Milliseconds(start));
            start = Clock::now();
            castle->castleMaker->TriggerBuildCastleDestructible();
            const auto baker = castle->castleMaker->GetInChildren<SpriteMergerTest>();
            while (!baker->IsBaked()) {
                Frame::Run(1 / 60.);
                longest = std::max(longest, Milliseconds(start));
                start = Clock::now();
            }
        }
    }
    state.counters["longest_frame_ms"] = longest;
    Frame::Reset();
}
BENCHMARK(BuildAndBakeBothCastles)->Unit(benchmark::kMillisecond)->Iterations(5);

// Two full castles that just stand there, drawn.
void DrawBothCastles(benchmark::State& state) {
    Application::Start({.mode = Gpu::Mode::Offscreen, .size = {1600, 800}});
    {
        CastleYard yard;
        auto camera = SceneObject::Create("Camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        camera->size = 8;
        for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy})
            yard.Bake(yard.Build({side == PlayingSide::Player ? -6.f : 6.f, 0}, yard.Grown(21, 3), side));
        for (auto _ : state) Application::RunFrames(1);
    }
    Frame::Reset();
    Gpu::Stop();
}
BENCHMARK(DrawBothCastles)->Unit(benchmark::kMillisecond)->MinTime(1);

}  // namespace
