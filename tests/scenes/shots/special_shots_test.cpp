// What is special about the shots of the other twenty.
#include <gmock/gmock.h>

#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"
#include "field/combat/shots_in_air.h"
#include "tests/scenes/shots/firing_range.h"

namespace {

struct Shown {
    const char* unit;
    std::vector<double> moments;  // seconds between the pictures that are kept
};

class SpecialShots : public FiringRange, public testing::WithParamInterface<Shown> {};

// Whatever a shot releases, it tears the castle open, and the battle waits for exactly as many as have flown.
TEST_P(SpecialShots, TearWallsAndLeaveTheBattleInOrder) {
    const auto& [unit, moments] = GetParam();
    const int whole = CastleYard::StandingPixels(battle->castles[1]);
    FireAt(unit, {distance - 1.5f, Ground(distance) + 3});
    EXPECT_GT(battle->shots->projectilesAmount, 0);
    int shot = 0;
    for (double moment : moments) {
        Application::RunFrames(std::max(1, int(moment * 30)), 1 / 30.);
        KeepShot("special_" + std::string(unit) + "_" + std::to_string(++shot));
    }
    for (int i = 0; i < 600 && battle->shots->projectilesAmount > 0; ++i) Application::RunFrames(1, 1 / 30.);
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    Application::RunFrames(60, 1 / 30.);
    EXPECT_TRUE(std::ranges::none_of(battle->shots->projectiles, [](auto& flying) { return bool(flying); }));
    EXPECT_EQ(battle->shots->projectilesAmount, 0);
    EXPECT_LT(CastleYard::StandingPixels(battle->castles[1]), whole);
    KeepShot("special_" + std::string(unit) + "_end");
}

INSTANTIATE_TEST_SUITE_P(
    Units, SpecialShots,
    testing::Values(Shown{"Napalmer", {0.8, 0.4}}, Shown{"Infector", {0.6, 0.9, 0.5}}, Shown{"AirStriker", {0.7, 1.2}},
                    Shown{"Vampire", {0.7}}, Shown{"Robot", {0.7}}, Shown{"InsectMaster", {0.7, 1, 0.6}},
                    Shown{"Pyro", {0.4, 0.6}}, Shown{"PoisonIvy", {0.7, 1.4, 1.5}},
                    Shown{"LaserMan", {0.7, 1.2, 3.4, 1}}, Shown{"Bard", {0.7}}, Shown{"Pulsar", {0.4, 0.8}},
                    Shown{"Sunray", {0.7, 1.5}}, Shown{"Joker", {0.7}}, Shown{"Pirate", {0.7, 2.5, 1}},
                    Shown{"Graviter", {0.7}}, Shown{"IceBlaster", {0.7, 0.8}}, Shown{"Spike", {0.7}},
                    Shown{"Santa", {0.7, 1.5}}, Shown{"Bishop", {0.7, 1.5, 0.6}}, Shown{"Fairy", {0.7, 1.2, 0.6}}),
    [](const auto& info) { return std::string(info.param.unit); });

}  // namespace
