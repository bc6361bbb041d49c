// What the object core costs at the size of a full battle.
#include <benchmark/benchmark.h>

#include "engine/object/component.h"
#include "engine/object/frame.h"

namespace {

class Idle : public Component {
public:
    // Gives copies a reference between objects to carry over.
    Ref<Idle> neighbour;
};

class Busy : public Component {
public:
    void OnFrame() override { sum += Time::Delta(); }
    // Never ends by itself, so each started routine is resumed in every measured frame.
    Routine Tick() {
        for (;;) {
            ++ticks;
            co_await NextFrame();
        }
    }
    float sum = 0;
    int ticks = 0;
};

// 10,000 objects, 2,000 of them with a frame hook, 400 routines.
void FrameOfAFullWorld(benchmark::State& state) {
    for (int i = 0; i < 10000; ++i) {
        auto object = SceneObject::Create("object");
        object->Add<Idle>();
        if (i % 5 != 0) continue;
        auto busy = object->Add<Busy>();
        // A multiple of 25 is also one of 5, so the routines run on objects that have the frame
        // hook too.
        if (i % 25 == 0) busy->Start(busy->Tick());
    }
    for (auto _ : state) Frame::Run(1 / 60.);
    Frame::Reset();
}
BENCHMARK(FrameOfAFullWorld)->Unit(benchmark::kMicrosecond);

// 50 objects with 100 components that refer to each other.
void CopyOfATemplate(benchmark::State& state) {
    auto root = SceneObject::CreateTemplate("template");
    auto last = root->Add<Idle>();
    root->Add<Busy>();
    for (int i = 1; i < 50; ++i) {
        // Every seventh child hangs below the one before it instead of the root, which gives the
        // template some depth.
        auto child = SceneObject::Create("child", i % 7 ? root : Ref<SceneObject>(last->Object()));
        child->Add<Busy>();
        // Links each Idle to the next, so the references form one chain through all 50 objects.
        last->neighbour = child->Add<Idle>();
        last = last->neighbour;
    }
    for (auto _ : state) {
        auto copy = Instantiate(root);
        // Only Instantiate is timed. Destroying the copy and running a frame happen off the clock,
        // and keep copies from piling up.
        state.PauseTiming();
        Destroy(copy);
        Frame::Run(1 / 60.);
        state.ResumeTiming();
    }
    Frame::Reset();
}
BENCHMARK(CopyOfATemplate)->Unit(benchmark::kMicrosecond);

void LookUpOfAComponent(benchmark::State& state) {
    auto object = SceneObject::Create("object");
    object->Add<Busy>();
    // The component looked for is the second one added, not the first.
    object->Add<Idle>();
    for (auto _ : state) benchmark::DoNotOptimize(object->Get<Idle>());
    Frame::Reset();
}
BENCHMARK(LookUpOfAComponent)->Unit(benchmark::kNanosecond);

}  // namespace
