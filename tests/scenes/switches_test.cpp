// What this build leaves off, and developers turn on for one start (`./play --set`), works all the same. Special
// grounds have a test of their own, and so has the piggy bank.
#include "core/wanted_settings.h"
#include "engine/draw/camera.h"
#include "field/battle/hud/main_ingame_panel.h"
#include "field/battle/hud/shots_left_panel.h"
#include "field/battle/hud/unit_grid.h"
#include "field/battle/rounds_and_shots_limit.h"
#include "field/battle/turn_clock.h"
#include "field/castle/castle_save.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/menu_panel.h"
#include "home/workshop/editor/add_castle_part.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/scripted_player.h"

namespace {

int CrewSize() { return int(UnitsController::Instance()->playerUnits.size()); }

void ExpectOnlyWhoWasAnnounced() {
    auto units = UnitsController::Instance();
    EXPECT_LE(units->enemyUnits.size(), units->determinedOpponentUnits.size());
}

// Two rows of six leave no room for the aim, but who falls shall be seen.
void ExpectRowsThatMakeRoom() {
    EXPECT_EQ(CrewSize(), 6);
    const auto opponents = PanelController::Find<MainIngamePanel>()->opponentUnitsGridHandlerAB->Object();
    constexpr Vec2 pull{-300, -150};
    RunningGame::Pull(pull);
    EXPECT_FALSE(opponents->IsActiveInHierarchy());
    RunningGame::LetGo(pull);
    EXPECT_TRUE(opponents->IsActiveInHierarchy());
}

struct Switching {
    const char* name;
    std::vector<const char*> switches;
    std::function<void()> expect;  // after two turns of the player
};

class SwitchedBattles : public PlayerTest, public testing::WithParamInterface<Switching> {
protected:
    SwitchedBattles() { RunningGame::step = 0.05; }
    ~SwitchedBattles() override { RunningGame::step = usualStep; }

private:
    const double usualStep = RunningGame::step;
};

TEST_P(SwitchedBattles, GoOn) {
    for (const char* words : GetParam().switches) WantedSettings::Add(words);
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 7);
        save.Save("CurrentTrophies", false, 1900);
        CastleGrid castle = CastleGrid::NewGame();
        for (int i = 0; i < 12; ++i) castle.Set(castle.WhereCanAdd()[0], 1);
        CastleSave::Save(castle);
    });
    // The third card fills the other slots.
    CardController::Instance()->EquipUnit("Bomber", 2);
    CastleBuildingController::Instance()->AddNewUnit(UnitsHolder::Instance()->GetUnitIndexById("Bomber"), true);
    game.EnterMenu();
    game.menu->PlayGame();
    ScriptedPlayer player(game, 5);
    for (int turn = 0; turn < 2; ++turn) ASSERT_TRUE(player.TakeTurn()) << "nobody's turn";
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.IsPlayersTurn(); }));
    game.PlayFor(0.5);
    KeepShot(std::string("switched_") + GetParam().name);
    EXPECT_GE(game.battle->turnCounter, 4) << "the opponent never fires";
    GetParam().expect();
}

INSTANTIATE_TEST_SUITE_P(
    All, SwitchedBattles,
    testing::Values(Switching{"FastTurns",
                              {"BattleSettings.useFasterMatch=true"},
                              [] { EXPECT_EQ(BattleController::Instance()->clock->maxTimeForTurn, 15); }},
                    Switching{"CountedShots",
                              {"BattleSettings.useRoundsAndShotsLimitCombat=true"},
                              [] {
                                  int shots = 0;
                                  for (const auto& unit : UnitsController::Instance()->playerUnits)
                                      shots += unit->shotsLeft;
                                  EXPECT_EQ(shots, 3 * CrewSize() - 2);
                                  EXPECT_TRUE(SceneObject::Find<ShotsLeftPanel>());
                                  BattleController::onDecided(true);
                                  EXPECT_FALSE(SceneObject::Find<ShotsLeftPanel>()) << "they cover the result";
                              }},
                    Switching{"EndlessRounds",
                              {"BattleSettings.roundsLimit=false"},
                              [] { EXPECT_EQ(RoundsAndShotsLimit::Instance()->rounds, 0); }},
                    Switching{"ClassicBots", {"BotConfig.humanLikeBots=false"}, ExpectOnlyWhoWasAnnounced},
                    Switching{"AdvancedBots",
                              {"BotConfig.humanLikeBots=false", "BotConfig.advancedBots=true"},
                              ExpectOnlyWhoWasAnnounced},
                    Switching{"RealPlayers",
                              {"MatchMakingSettings.enableGlobalLeaderboardMatchMaking=true",
                               "MatchMakingSettings.botUsePlayersProfile=true"},
                              [] {}},
                    Switching{"LargeCrew", {"DeckConfig.deckSize=6"}, ExpectRowsThatMakeRoom}),
    [](const auto& info) { return std::string(info.param.name); });

class SwitchedMenu : public PlayerTest {};

TEST_F(SwitchedMenu, TrainsAndBuildsAtOnce) {
    WantedSettings::Add("UnitProgression.timedUpgrading=false");
    WantedSettings::Add("CastleBuilding.isTimedBuilding=false");
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 3);
        save.Save("CastleUpgradeTutorial", false, false);
    });
    auto money = CurrencyController::Instance();
    for (CurrencyType type : {CurrencyType::Coin, CurrencyType::Wood, CurrencyType::WildCard})
        money->ChangeAmount(type, 5000, PlacementType::None);
    auto panels = PanelController::Instance();
    auto menu = panels->GetPanel<MenuPanel>();

    menu->OnUnitsButtonClicked();
    panels->OpenSinglePanel<UnitPanel>();
    auto card = CardController::Instance()->GetUnitCardData(std::string("Wrecker"));
    panels->GetPanel<UnitPanel>()->SetData(card);
    game.PlayFor(0.8);
    KeepShot("switched_unit");
    panels->GetPanel<UnitPanel>()->LevelUp();
    EXPECT_EQ(card->level, 1);

    game.EnterMenu();
    PanelController::Instance()->GetPanel<MenuPanel>()->OnCastleButtonClicked();
    game.PlayFor(1);
    KeepShot("switched_castle");
    const auto editor = CastleBuildingController::Instance();
    const int blocks = editor->GetCastleChunks();
    auto tag = SceneObject::Find<AddCastlePart>();
    ASSERT_TRUE(tag);
    const Vec2 pixel = Camera::Main()->WorldToScreen(tag->Place().Position().XY());
    for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
        Input::TellTouch(0, phase, pixel);
        game.PlayFor(0.1);
    }
    game.PlayFor(2);
    EXPECT_EQ(editor->GetCastleChunks(), blocks + 1);
}

}  // namespace
