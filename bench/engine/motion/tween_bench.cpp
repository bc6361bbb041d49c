// A busy menu: two hundred things on their way at once.
#include <benchmark/benchmark.h>

#include "engine/motion/transform_tweens.h"
#include "engine/object/frame.h"

static void RunFrameWith200Tweens(benchmark::State& state) {
    for (int i = 0; i < 200; ++i)
        Tweens::MoveLocal(SceneObject::Create("coin"), {100, 50}, 1).Repeated(Forever, Loop::ThereAndBack);
    for (auto _ : state) Frame::Run(1 / 60.);
    Frame::Reset();
}
BENCHMARK(RunFrameWith200Tweens);
