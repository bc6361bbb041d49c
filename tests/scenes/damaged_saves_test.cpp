// A save of which nothing can be read still leads into the menu, into a battle, and back.
#include "field/battle/roster/units_controller.h"
#include "home/progression/menu_panel.h"
#include "player/career/game_controller.h"
#include "tests/scenes/game_scene.h"

namespace {

class DamagedSaves : public PlayerTest, public testing::WithParamInterface<const char*> {
protected:
    DamagedSaves() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~DamagedSaves() override { RunningGame::step = usualStep; }

    static inline const double usualStep = RunningGame::step;
};

TEST_P(DamagedSaves, CostNoMoreThanThemselves) {
    GameScene game([](SaveController& save) { save.Save("CurrentArenaIndex", false, 3); });
    auto& values = Mistvale::GameDataManager::Instance()->data->StringStorage;
    std::vector<std::string> keys;
    for (const auto& [key, value] : values) keys.push_back(key);
    EXPECT_GT(keys.size(), 40u);
    for (bool isTaught : {true, false}) {
        for (const auto& key : keys)
            if (!isTaught || key.find("Tutorial") == key.npos) values[key] = GetParam();
        game.EnterMenu();
        // Who has learned nothing is led into the first battle.
        EXPECT_TRUE(!isTaught || MenuPanel::Instance->isOpen);
        KeepShot(std::string("damaged_save_") + (isTaught ? "menu" : "first"));
        if (isTaught) game.menu->PlayGameFromMainButton();
        EXPECT_TRUE(game.PlayUntil(60, [&] { return game.IsPlayersTurn(); })) << isTaught;
        EXPECT_FALSE(UnitsController::Instance()->playerUnits.empty());
        KeepShot(std::string("damaged_save_battle") + (isTaught ? "" : "_first"));
        for (const std::string& error : TakeErrors()) EXPECT_TRUE(error.find("damaged") != error.npos) << error;
    }
}
INSTANTIATE_TEST_SUITE_P(Of, DamagedSaves, testing::Values("[null]", "junk", "{}", "[]"));

}  // namespace
