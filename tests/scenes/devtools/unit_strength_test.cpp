#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"
#include "player/catalogue/units_holder.h"
#include "tests/scenes/devtools/developer_game.h"

namespace {

// Whatever its shot does besides, a unit that leaves the walls whole is broken.
TEST_F(DeveloperGame, EveryUnitHarmsACastle) {
    auto harness = keys->testingGrounds->harness;
    harness->selectedUnitIds = {"Wrecker"};
    Press('T');
    for (const auto& unit : UnitsHolder::Instance()->units) {
        harness->runner->RefreshSelectedUnits({unit->cardID});
        RunningGame::PlayFor(0.5);
        harness->Fire();
        const auto isHarmed = [&] { return harness->TryGetSelectedCastleHealthPercent()->percent < 99.9f; };
        EXPECT_TRUE(RunningGame::PlayUntil(15, isHarmed)) << unit->cardID;
    }
}

}  // namespace
