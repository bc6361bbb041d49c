// What the thread of the loudspeaker has to do in 10 ms of the busiest battle.
#include <benchmark/benchmark.h>

#include <array>

#include "engine/sound/sound_pool.h"

static void MixAllPools(benchmark::State& state) {
    SoundMixer mixer;
    SoundPool pool(int(state.range(0)), mixer);
    // Two channels of Rate samples each are one second of sound, and all the voices share the one
    // clip.
    auto clip = std::make_shared<SoundClip>(std::vector<int16_t>(2 * SoundMixer::Rate, 1000), 2, SoundMixer::Rate);
    for (int i = 0; i < pool.Size(); i++) {
        pool[i].SetClip(clip);
        pool[i].SetLooping(true);
        // Arguments are whole numbers, so the pitch comes in percent: 110 becomes 1.1.
        pool[i].SetPitch(float(state.range(1)) / 100);
        pool[i].Play();
    }
    // 480 frames of two channels last 10 ms at 48 kHz.
    std::array<float, 2 * 480> stretch;
    for (auto _ : state) {
        mixer.Mix(stretch);
        benchmark::DoNotOptimize(stretch);
    }
}
BENCHMARK(MixAllPools)
    ->ArgNames({"voices", "pitch%"})
    ->Args({10, 110})
    ->Args({130, 100})
    ->Args({130, 110})
    ->Unit(benchmark::kMicrosecond);
