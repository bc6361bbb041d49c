// From the menu into a battle.
#include "battle/battle_controller.h"
#include "battle/finding_match_panel.h"
#include "core/game/game_controller.h"
#include "core/game/main_menu_controller.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"

namespace {

class Match : public StartScreen {};

TEST_F(Match, LeadsFromTheButtonOntoTheBattlefield) {
    ASSERT_TRUE(PlayToMenu());
    Tap({730, -410});
    auto search = PanelController::Instance()->GetPanel<FindingMatchPanel>();
    ASSERT_TRUE(search->isOpen);
    Play(0.8);
    KeepShot("match_search");
    auto match = MainMenuController::Instance();
    ASSERT_TRUE(PlayUntil([&] { return !match->foundOpponentName.empty(); }));
    Play(1);
    KeepShot("match_found");
    ASSERT_TRUE(PlayUntil([&] { return match->inGameUI->IsActive(); }));
    KeepShot("match_intro");
    ASSERT_TRUE(PlayUntil([&] { return BattleController::Instance()->matchStarted; }));
    KeepShot("match_started");
    for (int i = 1; i <= 6; ++i) {
        Play(3);
        KeepShot("match_turn_" + std::to_string(i));
    }
}

TEST_F(Match, BeginsAtOnceForANewPlayer) {
    ASSERT_TRUE(PlayUntil([] { return SceneObject::Find<MenuPanel>() && !LoadingScreen::Instance()->IsOpen; }));
    auto match = MainMenuController::Instance();
    EXPECT_EQ(match->foundOpponentName, "TUTORIAL");
    EXPECT_TRUE(match->inGameUI->IsActive());
    EXPECT_FALSE(match->mainMenuUI->IsActive());
    Play(4);
    KeepShot("match_first");
}

}  // namespace
