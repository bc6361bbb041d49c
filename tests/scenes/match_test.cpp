// From the menu into a battle.
#include "devtools/debug_controller.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "home/match/finding_match_panel.h"
#include "home/match/main_menu_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"

namespace {

// At the developers' speed: most of the time is not drawn.
class Match : public StartScreen {
protected:
    Match() : StartScreen({1000, 500}) { DebugController::isSpeedUp = true; }
    ~Match() override { DebugController::isSpeedUp = false; }

    template <class Condition>
    static bool PlayFastUntil(Condition condition) {
        for (int i = 0; i < 400 && !condition(); ++i) Application::RunFrames(1, 0.05);
        return condition();
    }
};

TEST_F(Match, LeadsFromTheButtonOntoTheBattlefield) {
    ASSERT_TRUE(PlayToMenu());
    auto match = MainMenuController::Instance();
    match->PlayGameFromMainButton();
    auto search = PanelController::Instance()->GetPanel<FindingMatchPanel>();
    EXPECT_TRUE(search->isOpen);

    match->CancelSearch();
    EXPECT_FALSE(search->isOpen);
    EXPECT_TRUE(PanelController::Instance()->GetPanel<MenuPanel>()->isOpen);
    EXPECT_TRUE(match->foundOpponentName.empty());

    match->PlayGameFromMainButton();
    ASSERT_TRUE(PlayFastUntil([&] { return !match->foundOpponentName.empty(); }));
    KeepShot("match_found");
    ASSERT_TRUE(PlayFastUntil([&] { return match->inGameUI->IsActive(); }));
    EXPECT_FALSE(search->Object()->IsActiveInHierarchy());
    KeepShot("match_intro");
    auto game = GameController::Instance();
    EXPECT_EQ(game->GetGameAmount(), 1);
    ASSERT_TRUE(PlayFastUntil([&] { return BattleController::Instance()->matchStarted; }));
    KeepShot("match_started");

    // Won, and back in the menu.
    game->SkipGame();
    auto isBack = [&] { return !game && SceneObject::Find<MenuPanel>() && !LoadingScreen::Instance()->IsOpen; };
    ASSERT_TRUE(PlayFastUntil(isBack));
    EXPECT_EQ(GameController::Instance()->GetWins(), 1);
    EXPECT_TRUE(PlayFastUntil([] { return CurrencyController::Instance()->GetAmount(CurrencyType::Coin) > 0; }));
    EXPECT_GT(ArenaProgressionController::Instance()->GetCurrentTrophies(), 0);
    KeepShot("match_over");
}

TEST_F(Match, BeginsAtOnceForANewPlayer) {
    ASSERT_TRUE(PlayUntil([] { return SceneObject::Find<BattleController>() && !LoadingScreen::Instance()->IsOpen; }));
    auto match = MainMenuController::Instance();
    EXPECT_EQ(match->foundOpponentName, "TUTORIAL");
    EXPECT_TRUE(match->inGameUI->IsActive());
    EXPECT_FALSE(match->mainMenuUI->IsActive());
    auto battle = BattleController::Instance();
    ASSERT_TRUE(PlayFastUntil([&] { return battle->matchStarted; }));
    PlayFastUntil([&] { return battle->canSelectPlayerUnit; });
    KeepShot("match_first");
    EXPECT_FALSE(battle->endedMatch);
    EXPECT_EQ(UnitsController::Instance()->playerUnits.size(), 1u);
    EXPECT_EQ(UnitsController::Instance()->enemyUnits.size(), 1u);
}

}  // namespace
