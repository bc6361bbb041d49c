// A battlefield of 2,000 sprites in three layers: put in order, joined and drawn. The first
// one runs without a graphics processor, so it measures our own part of the work.
#include <benchmark/benchmark.h>

#include "engine/draw/camera.h"
#include "engine/draw/gpu.h"
#include "engine/draw/renderers.h"
#include "engine/object/frame.h"

namespace {

void BuildBattlefield() {
    SceneObject::Create("camera")->Add<Camera>();
    std::shared_ptr<const Sprite> pictures[2];
    for (auto& picture : pictures) picture = Sprite::Of(std::make_shared<Texture>(Image(16, 16, {255, 200, 100})));
    for (int i = 0; i < 100; ++i) {
        auto unit = SceneObject::Create("unit");
        if (i % 2) unit->Add<SortingGroup>()->order = i;
        unit->transform.SetPosition(Vec2{float(i % 10), float(i / 10)} - Vec2{5, 5});
        for (int part = 0; part < 20; ++part) {
            auto renderer = SceneObject::Create("part", unit)->Add<SpriteRenderer>();
            renderer->SetSprite(pictures[part < 10]);
            renderer->sortingLayer = part / 10;
            renderer->order = part;
        }
    }
}

void Draw(benchmark::State& state) {
    BuildBattlefield();
    RenderQueue::TakeDrawCalls();
    for (auto _ : state) {
        Camera::DrawAll();
        Gpu::Present();
    }
    state.counters["calls"] = double(RenderQueue::TakeDrawCalls()) / double(state.iterations());
    Frame::Reset();
}

void SpritesPutInOrder(benchmark::State& state) { Draw(state); }
BENCHMARK(SpritesPutInOrder)->Unit(benchmark::kMicrosecond);

void SpritesDrawn(benchmark::State& state) {
    Gpu::Start(Gpu::Mode::Offscreen, {1600, 800});
    Draw(state);
    Gpu::Stop();
}
BENCHMARK(SpritesDrawn)->Unit(benchmark::kMicrosecond);

}  // namespace
