/*
 * Measures one dent in a spline ground: each round lowers a point, refreshes the shape and then
 * synchronises physics.
 */
#include <benchmark/benchmark.h>

#include "engine/object/frame.h"
#include "engine/physics/physics.h"
#include "engine/terrain/spline_shape.h"

// A ground of 260 points takes a crater, and shape and collider follow.
static void GroundTakesACrater(benchmark::State& state) {
    auto hill = SceneObject::Create("hill")->Add<SplineShape>();
    hill->Object()->Add<SplineCollider>();
    for (int x = 0; x < 260; ++x) hill->line.Add({Vec2{float(x), std::sin(float(x) * 0.2f) * 4}});
    for (int i = 0; i < 260; ++i) hill->line.Smooth(i);
    hill->Refresh();
    Physics::Sync();
    int hit = 0;
    for (auto _ : state) {
        // The step of 37 shares no factor with 240, so points 10 to 249 all get their turn before
        // one repeats; the first is 47.
        int at = 10 + (hit += 37) % 240;
        SplinePoint point = hill->line.Point(at);
        point.position.y -= 0.1f;
        hill->line.Set(at, point);
        hill->Refresh();
        Physics::Sync();
    }
    Frame::Reset();
}
BENCHMARK(GroundTakesACrater)->Unit(benchmark::kMicrosecond);
