// The lessons in the menu: what comes next is lifted out of the dimmed screen, with an arrow.
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "engine/ui/reach.h"
#include "home/progression/cards/unit_level_up_panel.h"
#include "home/progression/cards/unit_upgrade_option.h"
#include "home/shell/agenda.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/engine/app/hand.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/panel_controller.h"

namespace {

// What the game finds when it starts.
class DeveloperRights {
protected:
    DeveloperRights() { setenv("CASTLES_DEVELOPER", "1", 1); }
    ~DeveloperRights() { unsetenv("CASTLES_DEVELOPER"); }
};

class Lessons : public StartScreen {
protected:
    explicit Lessons(Vec2 size = {1200, 600}) : StartScreen(size) {}
    static bool PlayToLesson(int step) {
        if (!PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); })) return false;
        SaveController::Instance()->Save("TutorialIndex", false, step);
        return PlayToMenu();
    }
    static void ExpectPointingAt(const Ref<SceneObject>& object) {
        auto tutorial = TutorialController::Instance();
        EXPECT_TRUE(object->Get<Canvas>());
        EXPECT_TRUE(tutorial->tutorialBackground->IsActive());
        EXPECT_TRUE(tutorial->pointer->IsActive());
    }
};

TEST_F(Lessons, LeadToTheUnits) {
    ASSERT_TRUE(PlayToLesson(2));
    Settle();
    KeepShot("tutorial_units");
    auto menu = SceneObject::Find<MenuPanel>();
    ExpectPointingAt(menu->unitsButton);
    menu->OnUnitsButtonClicked();
    Settle();
    KeepShot("tutorial_card");
    EXPECT_EQ(TutorialController::Instance()->tutorialIndex, 3);
    EXPECT_FALSE(menu->unitsButton->Get<Canvas>());
}

TEST_F(Lessons, PointAtACardOnlyWhileItsListShowsIt) {
    ASSERT_TRUE(PlayToLesson(MenuLesson::OpenUnits));
    Settle();
    SceneObject::Find<MenuPanel>()->OnUnitsButtonClicked();
    Settle();
    const auto lessons = TutorialController::Instance();
    const auto card = lessons->tutorialPoints[MenuLesson::ChooseCard].Target();
    const Vec2 place = MiddleOf(*card);
    for (const float beside : {0, 300}) {
        for (const float way : {400, -600}) {
            Hand hand(60);
            hand.Press(place + Vec2(beside, 0) * Canvas::PixelsPerUnit());
            hand.Move(Vec2(0, way) * Canvas::PixelsPerUnit(), 0.3);
            hand.LetGo();
            Settle();
            EXPECT_EQ(lessons->tutorialBackground->IsActive(), way < 0);
            EXPECT_EQ(lessons->pointer->IsActive(), way < 0);
            KeepShot(way < 0 ? "tutorial_card_again" : "tutorial_card_away");
        }
        ExpectPointingAt(card);
    }
}

TEST_F(Lessons, ShowHowLongTheFirstTrainingTakes) {
    ASSERT_TRUE(PlayToLesson(MenuLesson::OpenUnits));
    Settle();
    auto lessons = TutorialController::Instance();
    CurrencyController::Instance()->ChangeAmount(CurrencyType::Coin, 500, PlacementType::None);
    CardController::Instance()->AddPieces(UnitsHolder::Instance()->units[0]->cardID, 12);
    for (int step = 0; step < 3; ++step) {
        RunningGame::Press(lessons->tutorialPoints[size_t(lessons->tutorialIndex)].Target());
        Settle();
    }
    KeepShot("tutorial_training");
    const auto window = PanelController::Find<UnitLevelUpPanel>();
    ASSERT_TRUE(window && window->isOpen);
    EXPECT_TRUE(lessons->pointer->IsActive());
    const Vec2 time = MiddleOf(*window->normalUpgradeOption->upgradeTimeField->Object());
    EXPECT_FALSE(lessons->pointer->GetInChildren<ImageView>()->Get<UiRect>()->ContainsWorldPoint(time));
}

class DevelopersFirstDay : DeveloperRights, public StartScreen {};

TEST_F(DevelopersFirstDay, EndsTheLessonsWithAKey) {
    const auto isIn = [](GameSection section) {
        return PlayUntil([=] {
            auto game = GameController::Instance();
            return game && game->gameSection == section && !LoadingScreen::Instance()->IsOpen;
        });
    };
    ASSERT_TRUE(isIn(GameSection::inGame));
    EXPECT_FALSE(Agenda::Instance()->IsMenuAtRest()) << "it lies out of sight, though nobody has closed it";
    Input::TellKey(Key('K'), true);
    EXPECT_TRUE(isIn(GameSection::mainMenu));
    EXPECT_FALSE(TutorialController::Instance()->tutorialBackground->IsActive());
}

class LessonsOnATablet : public Lessons {
protected:
    LessonsOnATablet() : Lessons({1000, 750}) {}
};

TEST_F(LessonsOnATablet, LeadBackIntoABattle) {
    ASSERT_TRUE(PlayToLesson(7));
    Settle();
    KeepShot("tutorial_battle_4_3");
    ExpectPointingAt(SceneObject::Find<MenuPanel>()->battleButton->Object());
}

}  // namespace
