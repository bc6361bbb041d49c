/*
 * Measures physics on a battlefield of fixed layout: finding colliders in a circle, casting a ray
 * at the ground, asking about a castle that has just moved, and a full step. Each benchmark builds
 * its own Battlefield, so none inherits what another has moved. Positions come from the loop
 * counter, which makes runs comparable.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "engine/physics/physics_body.h"
#include "engine/physics/physics_collider.h"
#include "engine/physics/physics_world.h"

namespace {

// Two castles of 200 pieces each on a ground of 260, and what flies between them.
struct Battlefield {
    // Declared first and so destroyed last, after the colliders and bodies that were made with it.
    // Colliders come last in the struct, since they refer to bodies.
    PhysicsWorld world;
    // Colliders receive their layer by reference, so these are members that outlive them.
    int castleLayer = Layers::PlayerCastle, groundLayer = Layers::Ground, shotLayer = Layers::Projectile;
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
    std::vector<std::unique_ptr<PhysicsCollider>> colliders;

    PhysicsCollider& Add(PhysicsBody::Type type, Vec2 position, const int& layer) {
        // Held by pointer, so a body keeps its address when the list grows.
        bodies.push_back(std::make_unique<PhysicsBody>(world, type, position));
        colliders.push_back(std::make_unique<PhysicsCollider>(*bodies.back(), world.NewId(), layer));
        return *colliders.back();
    }

    Battlefield() {
        std::vector<Convex> castle, ground;
        // Ten boxes to a row and 20 rows: piece 57 sits at (7, 2.5). Boxes are 0.02 smaller than
        // their spacing, so neighbours don't touch.
        for (int i = 0; i < 200; ++i)
            castle.push_back(Convex::Box({float(i % 10), float(i / 10) * 0.5f}, {0.98f, 0.48f}));
        for (int i = 0; i < 260; ++i)
            ground.push_back(Convex::Box({float(i) * 0.4f - 52, -3}, {0.4f, 5}, float(i % 7)));
        // MovedCastle reaches this left castle as bodies[0], so it has to be added first.
        Add(PhysicsBody::Type::Kinematic, {-20, 0}, castleLayer).SetPart(0, castle);
        Add(PhysicsBody::Type::Kinematic, {12, 0}, castleLayer).SetPart(0, castle);
        Add(PhysicsBody::Type::Static, {0, 0}, groundLayer).SetPart(0, ground);
        // Three rows of 20 small circles, from -20 to 18 across and at heights 12 to 14.
        for (int i = 0; i < 60; ++i)
            Add(PhysicsBody::Type::Dynamic, {float(i % 20) * 2 - 20, 12 + float(i / 20)}, shotLayer)
                .SetPart(0, {Convex::Circle({0, 0}, 0.2f)});
    }
};

void CircleQuery(benchmark::State& state) {
    Battlefield battle;
    // Kept outside the loop, so its memory can serve all queries.
    std::vector<PhysicsCollider*> found;
    int i = 0;
    for (auto _ : state) {
        ++i;
        // Query 1 looks at (-16.3, 4.3); the centres spread over -20 to 19.9 across and -1 to 10.9
        // up.
        Vec2 centre{float(i * 37 % 400) / 10 - 20, float(i * 53 % 120) / 10 - 1};
        battle.world.AllIn(Convex::Circle(centre, 0.5f), Layers::Usual, found);
        benchmark::DoNotOptimize(found.data());
    }
}
BENCHMARK(CircleQuery);

void GroundRay(benchmark::State& state) {
    Battlefield battle;
    int i = 0;
    for (auto _ : state) {
        ++i;
        // Starts at height 50, above castles and shots, and the mask lets only the ground count.
        benchmark::DoNotOptimize(
            battle.world.FirstOn({float(i * 37 % 400) / 10 - 20, 50}, {0, -1}, 1000, Layers::Mask({Layers::Ground})));
    }
}
BENCHMARK(GroundRay);

// A castle of 200 pieces has rolled on, and is asked for at once.
void MovedCastle(benchmark::State& state) {
    Battlefield battle;
    int i = 0;
    for (auto _ : state) {
        ++i;
        // The query follows the move without a step between them, so its answer has to reflect the
        // new place. The castle creeps 0.02 a round and returns to -20 after 100.
        battle.bodies[0]->MoveTo({-20 + float(i % 100) * 0.02f, 0}, float(i % 20) * 0.1f);
        benchmark::DoNotOptimize(battle.world.FirstIn(Convex::Circle({-15, 4}, 0.5f)));
        // One untimed step for every three moves, so most queries meet a castle that has moved
        // again since the last step.
        if (i % 3 == 0) {
            state.PauseTiming();
            battle.world.Step();
            state.ResumeTiming();
        }
    }
}
BENCHMARK(MovedCastle)->Unit(benchmark::kMicrosecond)->Iterations(5000);

void Step(benchmark::State& state) {
    Battlefield battle;
    // The world isn't rebuilt between rounds, so each step continues from the state the last one
    // left.
    for (auto _ : state) battle.world.Step();
}
BENCHMARK(Step)->Unit(benchmark::kMicrosecond);

}  // namespace
