/*
 * Measures blasts on a destructible castle, first as single large hits and then as many small ones
 * in a frame. Both benchmarks share Battle, which holds the pictures once and builds a fresh
 * castle on demand, so that the damage of earlier hits doesn't pile up without end.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/destructible/destructible_sprite.h"
#include "engine/object/frame.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "tests/engine/destructible/test_castle.h"

namespace {

struct Battle {
    std::shared_ptr<Image> picture = std::make_shared<Image>(BuildTestCastle().picture);
    std::shared_ptr<Image> blast = std::make_shared<Image>(BlastShape(128));
    Ref<DestructibleSprite> castle;

    // 14 units wide with its empty margin, as castles stand in the game.
    void Rebuild() {
        // Clears the old world first, so just one castle stands at a time.
        Frame::Reset();
        Ref<SceneObject> object = SceneObject::Create("castle");
        object->Add<RigidBody>()->SetType(RigidBody::Type::Kinematic);
        castle = object->Add<DestructibleSprite>();
        castle->SetPicture(picture, {0, 0, 14, 14});
        // Makes the new body known to physics now, so that this work doesn't fall into the first
        // timed blast.
        Physics::Sync();
    }
    ~Battle() { Frame::Reset(); }
};

// One blast of radius 1.5: cut, count, colliders, pieces and events. Reports the median and
// the 99th percentile in microseconds.
void Blast(benchmark::State& state) {
    Battle battle;
    std::vector<double> times;
    int shot = 0;
    for (auto _ : state) {
        if (shot % 12 == 0) battle.Rebuild();
        // The factors scatter the hits but repeat them exactly in every run: shot 1 lands at (5.7,
        // 5.8). Centres stay within 2 to 11.9 across and 0.5 to 7.4 up.
        Vec2 centre{2 + float(shot * 37 % 100) / 10, 0.5f + float(shot * 53 % 70) / 10};
        ++shot;
        // Only the blast and its sync are timed by hand; rebuilding before and the frame after
        // stay outside.
        auto start = std::chrono::steady_clock::now();
        battle.castle->Press(battle.blast, centre, {3, 3}, float(shot * 31));
        Physics::Sync();
        std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(time.count());
        times.push_back(time.count() * 1e6);
        Frame::Run(0.02);
    }
    std::sort(times.begin(), times.end());
    // With 2400 sorted times these are entries 1200 and 2376.
    state.counters["median_us"] = times[times.size() / 2];
    state.counters["p99_us"] = times[times.size() * 99 / 100];
}
BENCHMARK(Blast)->UseManualTime()->Iterations(2400)->Unit(benchmark::kMicrosecond);

// A frame in which fifty flames nibble at a castle.
void FiftyFlames(benchmark::State& state) {
    Battle battle;
    int frame = 0;
    for (auto _ : state) {
        // Rebuilds on the first frame and every 20th after it, with the clock paused.
        if (frame++ % 20 == 0) {
            state.PauseTiming();
            battle.Rebuild();
            state.ResumeTiming();
        }
        // Each frame shifts the flames by 0.7 across, wrapping after 10, so they don't keep
        // burning the same holes.
        for (int flame = 0; flame < 50; ++flame)
            battle.castle->Press(battle.blast,
                                 {2 + float((flame * 37 + frame * 7) % 100) / 10, float(flame * 53 % 70) / 10},
                                 {0.3f, 0.3f});
        Frame::Run(0.02);
    }
}
BENCHMARK(FiftyFlames)->Unit(benchmark::kMicrosecond);

}  // namespace
