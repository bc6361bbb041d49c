// A player's way from the first start into the arenas, by what is on the screen: nothing may bar it, and what was won
// is there after each return and each new start of the game.
//
// CAREER tells how many battles.
#include <cmath>
#include <cstdlib>

#include "engine/math/random.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_save.h"
#include "home/progression/cards/unit_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/result/end_screen_controller.h"
#include "home/retention/quests/quest_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/scenes/scripted_player.h"
#include "tests/scenes/started_game.h"
#include "ui/motion/pulling_hand.h"
#include "ui/panel_controller.h"

namespace {

int Battles() {
    const char* text = std::getenv("CAREER");
    return text ? std::atoi(text) : 5;
}

class Career : public StartScreen {
protected:
    Career() : StartScreen({1000, 500}) { RunningGame::step = 0.05; }
    ~Career() override { RunningGame::step = usualStep; }

    // The game is closed, and started again.
    void StartAgain() {
        const std::string service = Mistvale::Endpoints::Base();
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
        Mistvale::Endpoints::SetBase(service);
        DefineScenes();
        Scene::Load("BootScene");
    }

    // Until the game scene is there and uncovered.
    bool Arrive() {
        const bool isThere = PlayUntil([last = game.menu] {
            return !last && MainMenuController::Instance() && !LoadingScreen::Instance()->IsOpen;
        });
        game.menu = MainMenuController::Instance();
        game.battle = BattleController::Instance();
        return isThere;
    }

    static Vec2 MiddleOf(const SceneObject& object) {
        auto corners = object.Get<UiRect>()->WorldCorners();
        return ((corners[0] + corners[2]) / 2).XY();
    }
    static bool CanTouch(const Ref<SceneObject>& object) {
        if (!object || !object->IsActiveInHierarchy() || !object->Get<UiRect>()) return false;
        auto top = Pointer::TopmostAt(MiddleOf(*object));
        for (; top; top = top->Parent())
            if (top == object) return true;
        return false;
    }
    static void Press(Vec2 pixel) {
        Input::TellTouch(0, Touch::Phase::Began, pixel);
        RunningGame::PlayFor(0.1);
        Input::TellTouch(0, Touch::Phase::Ended, pixel);
        RunningGame::PlayFor(0.3);
    }

    static bool CanFight() {
        auto button = PanelController::Instance()->GetPanel<MenuPanel>()->battleButton;
        return button->IsInteractable() && CanTouch(button->Object()) &&
               !ConclusionController::Instance()->IsConclusionRunning();
    }
    // Does what the game points at, and otherwise taps what there is, until the next battle can begin.
    bool GoOn() {
        auto tutorial = TutorialController::Instance();
        for (int taps = 0; taps < 400; ++taps) {
            auto step = size_t(tutorial->tutorialIndex);
            auto lesson =
                step < tutorial->tutorialPoints.size() ? tutorial->tutorialPoints[step].objectToExpose : nullptr;
            const bool isTaught = tutorial->tutorialBackground->IsActive() && CanTouch(lesson);
            if (CanFight() && (!isTaught || lesson == tutorial->battleButton)) return true;
            std::vector<Ref<SceneObject>> choice;
            for (auto& button : SceneObject::FindAll<Button>())
                if (button->IsInteractable() && CanTouch(button->Object())) choice.push_back(button->Object());
            if (isTaught)
                Press(MiddleOf(*lesson));
            else if (choice.empty() || taps % 3 == 0)
                Press(Canvas::ScreenSize() / 2);
            else {
                auto button = choice[size_t(chance.Range(0, int(choice.size())))];
                trail += button->name + " ";
                Press(MiddleOf(*button));
            }
        }
        auto top = Pointer::TopmostAt(Canvas::ScreenSize() / 2);
        for (auto o = top; o; o = o->Parent()) trail += " < " + o->name;
        trail += " lesson " + std::to_string(tutorial->tutorialIndex) + " conclusion " +
                 std::to_string(ConclusionController::Instance()->IsConclusionRunning()) + " step " +
                 std::to_string(ConclusionController::Instance()->conclusionStepIndex);
        return false;
    }

    void Fight(uint64_t seed) {
        ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; }));
        EXPECT_FALSE(UnitsController::Instance()->playerUnits.empty());
        ScriptedPlayer player(game, seed, 0.3f);
        player.canDrive = TutorialController::Instance()->gameElementTutorialIndex > 2;
        const double begin = Time::Now();
        const auto hand = ProjectileController::Instance()->tutorialAimPointer->Get<PullingHand>();
        while (Time::Now() - begin < 1500 && !game.battle->endedMatch)
            if (TutorialController::Instance()->gameElementTutorialIndex > 0)
                player.TakeTurn();
            else if (game.PlayUntil(5, [&] { return game.IsPlayersTurn(); }))
                RunningGame::Pull(hand->way), RunningGame::LetGo(hand->way);
        ASSERT_TRUE(game.PlayUntil(40, [] { return EndScreenController::Instance()->calledEnd; }));
        auto end = PanelController::Instance()->GetPanel<ConclusionPanel>();
        ASSERT_TRUE(game.PlayUntil(20, [&] { return CanTouch(end->continueButton); }));
        game.PlayFor(0.5);
        Press(MiddleOf(*end->continueButton));
    }

    // As much as there is money for.
    void Spend() {
        auto editor = CastleBuildingController::Instance();
        auto cards = CardController::Instance();
        auto quests = QuestController::Instance();
        auto money = CurrencyController::Instance();
        auto panels = PanelController::Instance();
        for (const auto& list : {quests->activeDailyQuests, quests->activeWeeklyQuests})
            for (const auto& quest : list) quests->ClaimQuest(quest);
        for (const auto& card : cards->GetEquippedCards()) {
            if (!cards->CanUpgrade(card)) continue;
            panels->OpenSinglePanel<UnitPanel>();
            panels->GetPanel<UnitPanel>()->SetData(card);
            panels->GetPanel<UnitPanel>()->OnLevelUpClicked(false);
            RunningGame::PlayFor(0.5);
            panels->CloseSinglePanel<UnitPanel>();
        }
        const auto places = editor->castleMaker->WhereCanAddElement();
        const int price = std::max(editor->GetAdditionPrice(), editor->GetSideAdditionPrice());
        if (places.empty() || !money->HasEnough(CurrencyType::Wood, price)) return;
        money->ChangeAmount(CurrencyType::Wood, -price, PlacementType::Castle_Buy);
        const int before = editor->GetCastleChunks();
        editor->AddPartAtIndex(places[size_t(chance.Range(0, int(places.size())))], true, true);
        RunningGame::PlayFor(2);
        EXPECT_EQ(editor->GetCastleChunks(), before + 1);
    }

    struct Purse {
        int coins = CurrencyController::Instance()->GetAmount(CurrencyType::Coin);
        int wood = CurrencyController::Instance()->GetAmount(CurrencyType::Wood);
        int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
        int trophies = ArenaProgressionController::Instance()->GetCurrentTrophies();
        int battles = GameController::Instance()->GetGameAmount();
        int blocks = CastleBuildingController::Instance()->GetCastleChunks();
        bool operator==(const Purse&) const = default;
    };

    // Whoever leaves while the last battle is paid has got it once.
    void BreakOffWhilePaid() {
        auto conclusion = ConclusionController::Instance();
        ASSERT_TRUE(conclusion->gameConclusion);
        const int open = conclusion->conclusionStepIndex == 0 ? conclusion->gameConclusion->coins : 0;
        const int after = Purse().coins + open;
        ASSERT_TRUE(game.PlayUntil(10, [&] { return conclusion->conclusionStepIndex > 0; }));
        EXPECT_EQ(Purse().coins, after);
        StartAgain();
        ASSERT_TRUE(Arrive());
        game.PlayFor(0.5);  // the chest of the day comes later
        EXPECT_EQ(Purse().coins, after);
    }

    RunningGame game;
    RandomSource chance{1};
    std::string trail;

private:
    const double usualStep = RunningGame::step;
};

TEST_F(Career, LeadsOn) {
    Random::Seed(7);
    ASSERT_TRUE(Arrive());
    for (int number = 0; number < Battles() && !HasFatalFailure(); ++number) {
        trail.clear();
        if (number > 0) {
            ASSERT_TRUE(GoOn()) << "stuck before battle " << number << ": " << trail;
            Spend();
            ASSERT_TRUE(GoOn()) << "stuck after shopping: " << trail;
            Purse purse;
            if (number % 5 == 2) {
                StartAgain();
                ASSERT_TRUE(Arrive());
                EXPECT_EQ(purse, Purse());
                ASSERT_TRUE(GoOn()) << "stuck after a new start: " << trail;
            }
            Press(MiddleOf(*PanelController::Instance()->GetPanel<MenuPanel>()->battleButton->Object()));
        }
        Fight(uint64_t(number));
        if (HasFatalFailure()) return;
        ASSERT_TRUE(Arrive()) << "no way back from battle " << number;
        if (number == 3) BreakOffWhilePaid();
    }
}

// Castles as large and strong as they get, on all that a battle can stand on.
class SpecialGrounds : public PlayerTest, public testing::WithParamInterface<const char*> {
protected:
    SpecialGrounds() : PlayerTest({1000, 500}) { RunningGame::step = 0.05; }
    ~SpecialGrounds() override { RunningGame::step = usualStep; }

private:
    const double usualStep = RunningGame::step;
};

TEST_P(SpecialGrounds, BearLargeCastles) {
    const std::string kind = GetParam();
    Random::Seed(3);
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 9);
        save.Save("CurrentTrophies", false, 2500);
        save.Save("HighestTrophyCount", false, 2500);
        CastleGrid grid = CastleGrid::NewGame();
        for (int i = 0; i < 16 && !grid.WhereCanAdd().empty(); ++i) {
            const auto cells = grid.WhereCanAdd();
            grid.Set(cells[size_t(Random::Range(0, int(cells.size())))], 1);
        }
        for (auto cell : grid.Blocks()) grid.Set(cell, CastleBuildElements::Levels());
        CastleSave::Save(grid);
        // Rooms that this castle doesn't have.
        save.Save("UnitsInCastle", false, std::vector<UnitCastlePosition>{{0, {1, 0}}, {1, {1, 0}}});
    });
    auto maps = MapController::Instance();
    maps->mapIndex = kind == "Islands" ? MapController::Water : MapController::Hills;
    maps->isWaterArena = kind == "Islands";
    maps->isMovingLevel = kind == "Movers";
    maps->isTowerLevel = kind == "Tower";
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; }));
    EXPECT_GE(UnitsController::Instance()->playerUnits.size(), 2u) << "everybody finds a room";
    for (const auto& castle : game.battle->castles)
        EXPECT_LT(std::abs(std::remainder(castle->bottomPoint->transform.Angle(), 360.f)), 25) << "about to tip over";
    game.PlayFor(1.5);
    KeepShot("ground_" + kind);
    ScriptedPlayer player(game, 3);
    EXPECT_TRUE(player.TakeTurn());
}

INSTANTIATE_TEST_SUITE_P(All, SpecialGrounds, testing::Values("Islands", "Movers", "Tower"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
