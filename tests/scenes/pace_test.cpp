// How soon somebody who taps can fire again after the last hit of a battle.
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "home/progression/menu_panel.h"
#include "home/result/chest_opening_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/scripted_player.h"
#include "ui/panel_controller.h"

namespace {

class Pace : public PlayerTest {
protected:
    Pace() : PlayerTest({1000, 500}) {}

    // Taps on the middle of the screen now and then, whatever there may be.
    template <class Condition>
    bool TapUntil(Condition condition) {
        for (int taps = 0; taps < 60 && !condition(); ++taps) {
            Touch(Canvas::ScreenSize() / 2);
            game.PlayUntil(0.5, condition);
        }
        return condition();
    }
    void Touch(Vec2 at) {
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, at);
            game.PlayFor(RunningGame::step);
        }
    }
    // With the last shot.
    void Win() {
        ProjectileController::Instance()->TriggerCanFire(false);
        game.battle->TriggerShoot();
        const auto enemies = UnitsController::Instance()->enemyUnits;
        for (const auto& enemy : enemies) enemy->agentHealth->TakeDamage(100000, true);
        game.battle->ShotEnded();
    }

    GameScene game{[](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 2);
        save.Save("CurrentTrophies", false, 420);
        save.Save("HighestTrophyCount", false, 420);
    }};
};

TEST_F(Pace, LeavesNobodyWaitingWhoTaps) {
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.IsPlayersTurn(); }));
    const double lastHit = Time::UnscaledNow();
    Win();
    auto end = PanelController::Find<ConclusionPanel>();
    ASSERT_TRUE(TapUntil([&] { return end->isOpen && end->continueButton->IsActive(); }));
    const int coins = ConclusionController::Instance()->gameConclusion->coins;
    EXPECT_GT(coins, 0);

    game.EnterMenu();
    auto button = PanelController::Find<MenuPanel>()->battleButton;
    bool hasSeenChest = false;
    ASSERT_TRUE(TapUntil([&] {
        hasSeenChest |= PanelController::IsOpen<ChestOpeningPanel>();
        return button->IsInteractable() && !PanelController::IsOpen<ChestOpeningPanel>();
    }));
    EXPECT_TRUE(hasSeenChest) << "what pays is not skipped";
    EXPECT_GE(CurrencyController::Instance()->GetShownAmount(CurrencyType::Coin), coins);
    game.PlayFor(RunningGame::step);
    EXPECT_EQ(Time::Scale(), 1);

    game.battle->alwaysStartPlayerSide = true;
    game.Press(button);
    ASSERT_TRUE(TapUntil([&] { return game.IsPlayersTurn(); }));
    constexpr double changeOfScenes = 2;
    EXPECT_LT(Time::UnscaledNow() - lastHit + changeOfScenes, 20);
    EXPECT_EQ(Time::Scale(), 1) << "the battle is as fast as ever";
}

}  // namespace
