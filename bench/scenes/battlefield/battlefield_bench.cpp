// A laid-out battlefield: what it costs while nothing happens, and what a crater costs.
#include <benchmark/benchmark.h>

#include "engine/app/application.h"
#include "engine/draw/camera.h"
#include "engine/object/frame.h"
#include "engine/physics/physics.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "scenes/battlefield/battlefield.h"

namespace {

// The 60 frames at the end run before any measuring, so that what happens only at the start is not
// counted.
Ref<MapController> LayOut(Gpu::Mode mode) {
    Application::Start({.mode = mode, .size = {1600, 800}});
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->size = 8;
    auto controllers = SceneObject::Create("Controllers");
    auto maps = controllers->Add<MapController>();
    AddBattlefield(controllers);
    maps->Init();
    maps->mapIndex = MapController::Hills;
    maps->InitMap();
    maps->SetProps(2);
    EnviromentalEffectsController::Instance()->PlayEnviromentalEffect(EnviromentalEffectType::windAndSnow);
    Application::RunFrames(60);
    return maps;
}

// The scene is reset while the graphics processor is still there, and only then is that stopped.
void End() {
    Frame::Reset();
    Gpu::Stop();
}

void IdleFrames(benchmark::State& state, Gpu::Mode mode) {
    LayOut(mode);
    for (auto _ : state) Application::RunFrames(1);
    End();
}
void BattlefieldIdles(benchmark::State& state) { IdleFrames(state, Gpu::Mode::None); }
BENCHMARK(BattlefieldIdles)->Unit(benchmark::kMicrosecond);
void BattlefieldIdlesOnScreen(benchmark::State& state) { IdleFrames(state, Gpu::Mode::Offscreen); }
// Counts the processor time of all threads of the process, since drawing may keep more of them
// busy than the one that runs the loop.
BENCHMARK(BattlefieldIdlesOnScreen)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();

void ShotDigsACrater(benchmark::State& state) {
    auto hills = LayOut(Gpu::Mode::None)->maps[MapController::Hills]->Get<TobrinProceduralTerrain>();
    int shot = 0;
    for (auto _ : state) {
        // 37 and 100 share no factor, so the shots visit 100 places from -50 to 49 before one
        // repeats: first -13, then 24, then -39.
        hills->ProjectileTerrainHit({float((shot += 37) % 100 - 50), 0}, 3);
        Physics::Sync();
    }
    End();
}
// The ground is not laid out anew between shots, so the count is fixed: 200 shots, two at every
// place.
BENCHMARK(ShotDigsACrater)->Unit(benchmark::kMicrosecond)->Iterations(200);

}  // namespace
