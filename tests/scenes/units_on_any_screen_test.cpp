// Whatever strikes, drops or looks around in beats is fired here: a fast screen makes no unit stronger or weaker.
#include "tests/scenes/real_battle.h"

namespace {

constexpr int groups = 8;  // side by side, each with every eighth unit

class UnitsOnAnyScreen : public RealBattle, public testing::WithParamInterface<int> {
protected:
    ~UnitsOnAnyScreen() override { RunningGame::step = usualStep; }

    // In some battles, as single shots may cut off a whole tower or just not.
    int TornDown(const std::string& unit, int framesPerSecond) {
        int pixels = 0;
        for (const uint64_t seed : {1, 2, 3, 4}) {
            RunningGame::step = usualStep;
            Random::Seed(seed);
            Begin(unit);
            RunningGame::step = 1. / framesPerSecond;
            pixels += Standing(PlayingSide::Enemy);
            FireAt(Inside(PlayingSide::Enemy));
            PlayUntilAllHaveEnded(20);
            pixels -= Standing(PlayingSide::Enemy);
        }
        return pixels;
    }

    const double usualStep = RunningGame::step;
};

TEST_P(UnitsOnAnyScreen, TearDownAsMuch) {
    const auto& units = UnitData::All();
    for (size_t i = size_t(GetParam()); i < units.size(); i += groups) {
        const int slow = TornDown(units[i]->cardID, 30), fast = TornDown(units[i]->cardID, 144);
        EXPECT_NEAR(fast, slow, 0.35 * slow) << units[i]->cardID;
    }
}

INSTANTIATE_TEST_SUITE_P(Group, UnitsOnAnyScreen, testing::Range(0, groups));

}  // namespace
