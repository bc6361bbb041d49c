// What a frame pays when the music changes: as a battle begins, and as a chest opens. 2 ms are the most.
#include <benchmark/benchmark.h>

#include "core/sound_players/sound_controller.h"
#include "engine/object/frame.h"

static void ChangeMusic(benchmark::State& state) {
    auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    for (auto _ : state) {
        sounds->PlayBattleMusic();
        sounds->GradualMusicTransition(sounds->magicLoop, 0.75f, 0.25f);
        state.PauseTiming();
        Frame::Run(1 / 60.);
        state.ResumeTiming();
    }
    Frame::Reset();
}
BENCHMARK(ChangeMusic)->Unit(benchmark::kMillisecond);

// All pieces are opened while the game starts.
static void FindAllMusic(benchmark::State& state) {
    for (auto _ : state) {
        SceneObject::Create("Sounds")->Add<SoundController>();
        state.PauseTiming();
        Frame::Reset();
        state.ResumeTiming();
    }
}
BENCHMARK(FindAllMusic)->Unit(benchmark::kMillisecond);
