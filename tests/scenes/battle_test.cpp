// Whole battles, from the menu to the menu, on the real scene.
#include <thread>

#include "core/sound_players/sound_controller.h"
#include "engine/app/application.h"
#include "engine/draw/backstage.h"
#include "engine/sound/sound_source.h"
#include "field/battle/battle_ending.h"
#include "field/battle/hud/health_bar.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/turn_clock.h"
#include "field/battlefield/enviromental_effects_controller.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/combat/projectile_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/end_screen_controller.h"
#include "home/shell/settings_panel.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/scenes/real_battle.h"
#include "ui/panel_controller.h"

namespace {

class WholeBattle : public WorldTest {
    PlayerFolder folder;
};

TEST_F(WholeBattle, LeadsFromTheMenuToTheResult) {
    GameScene game;
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(30, [&] { return game.battle->matchStarted; }));
    for (int shots = 0; !game.battle->endedMatch && Time::Now() < 600; ++shots) {
        if (!game.PlayUntil(60, [&] { return game.IsPlayersTurn() || game.battle->endedMatch; })) break;
        if (game.battle->endedMatch) break;
        auto aim = ProjectileController::Instance();
        aim->shootDir = Vec2(1, 0.4f + 0.05f * float(shots % 6)).Normalized();
        aim->shootForce = float(14 + shots % 5);
        aim->enoughForceToFire = true;
        EXPECT_TRUE(aim->PlayerShoot());
        game.PlayUntil(40, [&] { return game.battle->CurrentSide() == PlayingSide::Enemy; });
    }
    EXPECT_TRUE(game.battle->endedMatch);
    EXPECT_GT(game.battle->shotsTaken, 0) << "the opponent never fired";
    EXPECT_LT(CastleHealthController::Instance()->enemyHealthFactor, 1) << "the player never hit";
    ASSERT_TRUE(game.PlayUntil(30, [] { return EndScreenController::Instance()->calledEnd; }));
    EXPECT_TRUE(game.PlayUntil(
        10, [] { return PanelController::Instance()->GetPanel<ConclusionPanel>()->continueButton->IsActive(); }));
}

TEST_F(WholeBattle, BeginsWithTheSoundOfBothCastles) {
    GameScene game;
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    float heard = 0;
    ASSERT_TRUE(game.PlayUntil(30, [&] {
        if (CastleMoveControls::Instance()->moveSound->voice.IsPlaying()) heard += Time::Delta();
        return game.IsPlayersTurn();
    }));
    EXPECT_GT(heard, 3);
    game.PlayFor(0.1);
    EXPECT_FALSE(CastleMoveControls::Instance()->moveSound->voice.IsPlaying());
}

TEST_F(WholeBattle, FallsSilentWhenSoundsAreSwitchedOffOnTheWayIn) {
    GameScene game;
    auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    const Voice& wheels = CastleMoveControls::Instance()->moveSound->voice;
    ASSERT_TRUE(game.PlayUntil(30, [&] { return wheels.IsPlaying(); }));
    sounds->ToggleSound(false);
    game.PlayFor(0.1);
    EXPECT_FALSE(wheels.IsPlaying());
}

TEST_F(WholeBattle, FallsSilentWhenTheTimeIsUpWhileTheCastleRolls) {
    GameScene game;
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(30, [&] { return game.battle->matchStarted && game.IsPlayersTurn(); }));
    const auto controls = CastleMoveControls::Instance();
    controls->MoveLeft();
    game.PlayFor(1);
    EXPECT_TRUE(controls->moveSound->voice.IsPlaying());
    controls->StopMoving();
    game.battle->clock->timer = 0.05f;
    ASSERT_TRUE(game.PlayUntil(1, [&] { return game.battle->CurrentSide() == PlayingSide::Enemy; }));
    game.PlayFor(0.1);
    EXPECT_FALSE(controls->moveSound->voice.IsPlaying());
}

TEST_F(WholeBattle, WaitsForWhoLooksAtTheSettings) {
    GameScene game;
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted && game.IsPlayersTurn(); }));
    game.PlayFor(5);
    const auto clock = game.battle->Get<TurnClock>();
    auto settings = PanelController::Find<SettingsPanel>();
    settings->Open();
    const float left = clock->timer;
    game.PlayFor(2 * clock->maxTimeForTurn);
    EXPECT_EQ(clock->timer, left);
    EXPECT_TRUE(game.IsPlayersTurn());
    settings->Close();
    game.PlayFor(1);
    EXPECT_LT(clock->timer, left);
}

// Whoever leaves the crew in the menu gives his bar back, or battles had to make new ones.
TEST_F(WholeBattle, LendsHealthBarsToWhoIsThere) {
    GameScene game;
    const auto lent = [] { return std::ranges::count_if(WorldSpaceUI::Instance()->healthBars, &HealthBar::isBinded); };
    const auto before = lent();
    const int scout = UnitsHolder::Instance()->GetUnitIndexById("Scout");
    auto castle = CastleBuildingController::Instance();
    for (int change = 0; change < 3; ++change) {
        castle->RemoveUnit(scout);
        castle->AddNewUnit(scout, true);
        game.PlayFor(0.2);
    }
    EXPECT_EQ(lent(), before);
}

class BattlePictures : public PlayerTest {
protected:
    // Only every seventh moment is drawn.
    template <class Condition>
    static bool HurryUntil(GameScene& game, Condition condition) {
        Time::SetScale(7);
        const bool isReached = game.PlayUntil(30, condition);
        Time::SetScale(1);
        return isReached;
    }
};

TEST_F(BattlePictures, ShowATurnOfEachSideAndTheEnd) {
    GameScene game;
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    ASSERT_TRUE(HurryUntil(game, [&] { return game.menu->castlesBuilt; }));
    game.PlayFor(2.5);
    KeepShot("battle_intro");
    ASSERT_TRUE(HurryUntil(game, [&] { return game.IsPlayersTurn(); }));
    game.PlayFor(1);
    KeepShot("battle_player_turn");
    game.Pull({-240, -130});
    KeepShot("battle_aim");
    game.LetGo({-240, -130});
    game.PlayFor(0.6);
    KeepShot("battle_flight");
    ASSERT_TRUE(HurryUntil(game, [&] { return game.battle->CurrentSide() == PlayingSide::Enemy; }));
    KeepShot("battle_hit");
    ASSERT_TRUE(HurryUntil(game, [&] { return game.battle->shotInProgress; }));
    game.PlayFor(0.4);
    KeepShot("battle_enemy_shot");
    game.battle->Start(game.battle->ending->ShowEndingReason(true, false));
    ASSERT_TRUE(HurryUntil(game, [] { return EndScreenController::Instance()->calledEnd; }));
    game.PlayFor(5);
    KeepShot("battle_result");
    const auto weather = EnviromentalEffectsController::Instance();
    const auto confetti = weather->ActiveEffect();
    EXPECT_TRUE(confetti);
    for (int i = 0; i < 100; ++i) {  // as many pictures as the game ever keeps
        Application::Show();
        while (Backstage::Waiting() > 0) std::this_thread::yield();
    }
    EXPECT_LT(Texture::Memory(), 150u << 20);
    game.EnterMenu();
    EXPECT_NE(weather->ActiveEffect(), confetti);
}

// Also to whoever has nothing but sky before him.
TEST_F(RealBattle, PointsFromTheEdgeAtTheEnemy) {
    Begin();
    const auto units = UnitsController::Instance();
    const auto unit = units->playerUnits.front();
    unit->Place().SetPosition(unit->Place().Position() + Vec3(0, 9, 0));  // as in the top room of a high castle
    units->SelectUnit(unit->Object());
    game.PlayFor(1);
    KeepShot("enemy_from_high_up");
    const auto arrow = WorldSpaceUI::Instance()->castleIndicator;
    ASSERT_TRUE(arrow->IsActive());
    EXPECT_GT(arrow->transform.Position().x, 0.9f * Canvas::ScreenSize().x);
}

}  // namespace
