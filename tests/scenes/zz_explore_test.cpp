// A player's way from the first start into the arenas, by what is on the screen: nothing may bar it, and what was won
// is there after each return and each new start of the game.
//
// CAREER tells how many battles.
#include <cmath>
#include <cstdlib>

#include "battle/result/arena_progression_controller.h"
#include "battle/result/conclusion_controller.h"
#include "battle/result/conclusion_panel.h"
#include "battle/result/end_screen_controller.h"
#include "battlefield/map_controller.h"
#include "castle/castle_build_elements.h"
#include "castle/castle_maker.h"
#include "castle/castle_save.h"
#include "castle/editor/castle_building_controller.h"
#include "core/economy/currency_controller.h"
#include "core/game/game_controller.h"
#include "engine/math/random.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "progression/cards/card_controller.h"
#include "progression/cards/unit_panel.h"
#include "retention/quests/quest_controller.h"
#include "retention/tutorial/tutorial_controller.h"
#include "tests/scenes/scripted_player.h"
#include "tests/scenes/started_game.h"
#include "ui/motion/pulling_hand.h"
#include "ui/panel_controller.h"

#include <cstdio>
#include "ui/pop_up.h"
namespace {

// Tells what is open, whenever that changes, and keeps a picture of it.
class Watcher : public Component {
public:
    static inline int number = 0;
    std::string last;
    float since = 0;
    bool isKept = true;
    std::string Now() {
        std::string now;
        auto panels = PanelController::Instance();
        if (!panels) return "";
        for (auto& p : panels->canvas->GetAllInChildren<UIPanel::Panel>(SceneObject::Inactive::Included))
            if (p->isOpen && !p->alwaysOpen) now += TypeName(typeid(*p)) + " ";
        for (auto& p : SceneObject::FindAll<PopUp>()) if (p->isOpen) now += "POPUP:" + p->Object()->name + " ";
        auto t = TutorialController::Instance();
        if (t && t->tutorialBackground && t->tutorialBackground->IsActive()) now += "| DIM step " + std::to_string(t->tutorialIndex);
        if (t && t->customObjectToExpose) now += " custom " + t->customObjectToExpose->name;
        if (ConclusionController::Instance()) {
            auto c = ConclusionController::Instance();
            for (auto& s : {c->newCardScreen, c->newEngineerScreen, c->newTrainerScreen}) if (s && s->IsActiveInHierarchy()) now += " REVEAL:" + s->name;
        }
        return now;
    }
    void OnLateFrame() override {
        if (!TutorialController::Instance() || !PanelController::Instance() || !PanelController::Instance()->canvas->IsActive()) return;
        std::string now = Now();
        if (now != last) {
            last = now; since = 0; isKept = false;
            std::printf("[%7.1f] lesson %d  %s\n", Time::Now(), TutorialController::Instance()->tutorialIndex, now.c_str());
            std::fflush(stdout);
        }
        since += Time::UnscaledDelta();
    }
};

int Battles() {
    const char* text = std::getenv("CAREER");
    return text ? std::atoi(text) : 5;
}

class Explore : public StartScreen {
protected:
    Explore() : StartScreen({1400, 700}) { RunningGame::step = 0.05; }
    ~Explore() override { RunningGame::step = usualStep; }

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
        if (SceneObject::FindAll<Watcher>().empty()) SceneObject::Create("Watcher")->Add<Watcher>();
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
        RunningGame::PlayFor(0.6);
        Look();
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
            auto units = PanelController::Instance()->GetPanel<MenuPanel>()->unitsButton;
            if (step == 15 && CanFight() && CanTouch(units)) { Press(MiddleOf(*units)); continue; }
            if (CanFight() && (!isTaught || lesson == tutorial->battleButton)) return true;
            std::vector<Ref<SceneObject>> choice;
            for (auto& button : SceneObject::FindAll<Button>())
                if (button->IsInteractable() && CanTouch(button->Object()) && button->Object()->name != "plus" && button->Object()->name != "settings" && button->Object()->name != "megaphone") choice.push_back(button->Object());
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
        game.PlayFor(2);
        EXPECT_EQ(Purse().coins, after);
    }

    // A picture of everything that stays for half a second.
    static void Look() {
        for (auto& w : SceneObject::FindAll<Watcher>())
            if (!w->isKept && w->since > 0.55f) {
                w->isKept = true;
                char name[64]; std::snprintf(name, 64, "explore/%03d", ++Watcher::number);
                std::printf("      picture %03d\n", Watcher::number);
                KeepShot(name);
            }
    }
    RunningGame game;
    RandomSource chance{1};
    std::string trail;

private:
    const double usualStep = RunningGame::step;
};

TEST_F(Explore, FirstDays) {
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

}  // namespace
