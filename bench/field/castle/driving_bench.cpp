/*
 * Measures a frame of two castles driving in opposite directions over wavy land, for each of two
 * wheel types. Both castles take their wheels from one shared description.
 */
#include <benchmark/benchmark.h>

#include "engine/object/frame.h"
#include "tests/field/castle/driving.h"

namespace {

// A frame of two castles on their way over the hills.
void TwoCastlesDriving(benchmark::State& state) {
    AddLand([](float x) { return 1.5f * std::sin(x * 0.3f); });
    DrivingCastle player(PlayingSide::Player, {-20, 0}, 5), enemy(PlayingSide::Enemy, {20, 0}, 5);
    auto wheels = std::make_shared<WheelData>();
    wheels->wheelType = WheelType(state.range(0));
    wheels->speedFactor = wheels->powerFactor = 1;
    for (auto* castle : {&player, &enemy}) {
        castle->movement->SetActiveWheel(wheels, 0);
        castle->movement->Init();
    }
    int frame = 0;
    for (auto _ : state) {
        // The division is in whole numbers: frames 1 to 199 give 0 and so -1, frames 200 to 399
        // give 1, and so on in turn.
        player.movement->moveDirection = ++frame / 200 % 2 ? 1.f : -1.f;
        enemy.movement->moveDirection = -player.movement->moveDirection;
        Frame::Run(1 / 60.);
    }
    Frame::Reset();
}
BENCHMARK(TwoCastlesDriving)->Arg(int(WheelType::wheel))->Arg(int(WheelType::hover))->Unit(benchmark::kMicrosecond);

}  // namespace
