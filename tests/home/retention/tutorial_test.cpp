// How far a new player has got, and where they go on after leaving in the middle.
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/image_view.h"
#include "home/retention/tutorial/timed_unit_tutorial_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/core/game_world.h"
#include "ui/panel.h"

namespace {

class Tutorial : public GameWorld {
protected:
    Tutorial() { Begin(); }
    void Begin() {
        Start<TutorialController>();
        tutorial = TutorialController::Instance();
    }
    Ref<TutorialController> tutorial;
};

TEST_F(Tutorial, EndsAStepOnlyWithWhatItAsksFor) {
    tutorial->CompleteTutorial(7);
    EXPECT_EQ(tutorial->tutorialIndex, 0);
    tutorial->CompleteTutorial(0);
    tutorial->CompleteTutorial(1);
    EXPECT_EQ(tutorial->tutorialIndex, 2);
}

struct Stop {
    int completed, resumed;
    friend void PrintTo(const Stop& stop, std::ostream* out) { *out << stop.completed; }
};

class Leaving : public Tutorial, public testing::WithParamInterface<Stop> {};

TEST_P(Leaving, GoesOnBehindTheLesson) {
    saves->Save("TutorialIndex", GetParam().completed, false);
    Begin();
    tutorial->CompleteTutorial(GetParam().completed);
    EXPECT_EQ(tutorial->tutorialIndex, GetParam().completed + 1);
    Begin();
    EXPECT_EQ(tutorial->tutorialIndex, GetParam().resumed);
}

INSTANTIATE_TEST_SUITE_P(Steps, Leaving,
                         testing::Values(Stop{1, 2}, Stop{2, 7}, Stop{8, 9}, Stop{9, 9}, Stop{12, 15}, Stop{15, 19}));

TEST_F(Tutorial, IsOverForWhoHasFoughtTheStagedBattles) {
    for (int i = 0; i < 3; ++i) tutorial->IncreaseGameElementTutorialIndex();
    Begin();
    EXPECT_EQ(tutorial->gameElementTutorialIndex, 3);
    EXPECT_TRUE(tutorial->IsTutorialOver());
}

// A menu of three buttons, each the aim of one step.
class Pointing : public Tutorial {
protected:
    Pointing() {
        Canvas::SetScreenSize({1080, 540});
        screen->Add<UiRect>();
        screen->Add<Canvas>();
        for (auto& button : buttons) {
            button = SceneObject::Create("Button", screen);
            button->Add<UiRect>();
        }
        tutorial->tutorialBackground = SceneObject::Create("Dimmer");
        tutorial->pointer = SceneObject::Create("Pointer");
        for (const auto& button : buttons)
            tutorial->tutorialPoints.push_back(
                {.objectToExpose = button, .pointerPosition = PointerPosition::right, .pointerDistance = 200});
        tutorial->SetTutorial();
        Frames(2);
    }
    bool IsLifted(int button) const { return bool(buttons[button]->Get<Canvas>()); }

    Ref<SceneObject> screen = SceneObject::Create("Screen"), buttons[3];
};

TEST_F(Pointing, LiftsWhatTheStepAsksForAndFollowsIt) {
    EXPECT_TRUE(IsLifted(0));
    EXPECT_TRUE(tutorial->tutorialBackground->IsActive());
    buttons[0]->transform.SetPosition({300, 90, 0});
    Frames(1);
    EXPECT_NEAR(tutorial->pointer->transform.Position().x, 400, 0.1f);  // half as far on half the screen
    EXPECT_NEAR(tutorial->pointer->transform.Position().y, 90, 0.1f);
    tutorial->CompleteTutorial(0);
    Frames(1);
    EXPECT_FALSE(IsLifted(0));
    EXPECT_TRUE(IsLifted(1));
}

TEST_F(Pointing, RestsWhileThatIsNotOnTheScreen) {
    screen->SetActive(false);
    Frames(1);
    EXPECT_FALSE(tutorial->tutorialBackground->IsActive());
    EXPECT_FALSE(tutorial->pointer->IsActive());
    screen->SetActive(true);
    Frames(1);
    EXPECT_TRUE(tutorial->pointer->IsActive());
    tutorial->DisableAllPointers();  // the search for an opponent has begun
    Frames(3);
    EXPECT_FALSE(tutorial->pointer->IsActive());
    EXPECT_FALSE(IsLifted(0));
}

TEST_F(Pointing, EndsWithTheThingItself) {
    tutorial->ExposeCustomObject(buttons[1], PointerPosition::top, 200);
    Frames(2);
    for (const auto& button : {buttons[1], buttons[0]}) Destroy(button);
    Frames(2);
    EXPECT_FALSE(tutorial->tutorialBackground->IsActive());
    EXPECT_FALSE(tutorial->pointer->IsActive());
}

TEST_F(Pointing, GivesWayToOtherThingsThatArePointedOut) {
    tutorial->ExposeCustomObject(buttons[2], PointerPosition::top, 100);
    Frames(2);
    EXPECT_FALSE(IsLifted(0));
    EXPECT_TRUE(IsLifted(2));
    tutorial->StopExposingCustomObject();
    Frames(2);
    EXPECT_TRUE(IsLifted(0));
    EXPECT_FALSE(IsLifted(2));
}

// Something that happens when the lessons have looked around in this frame already.
class Latecomer : public Component {
public:
    std::function<void()> act;
    void OnFrame() override { act(); }
};

TEST_F(Pointing, LeavesNoPictureBrightBetweenTwoSteps) {
    SceneObject::Create("Button")->Add<Latecomer>()->act = [this] { tutorial->CompleteTutorial(0); };
    Frames(1);
    EXPECT_TRUE(IsLifted(1));
    EXPECT_TRUE(tutorial->tutorialBackground->IsActive());
}

TEST_F(Pointing, LeavesNoPictureDimForWhatIsCovered) {
    screen->Add<ImageView>();
    Frames(1);
    EXPECT_TRUE(IsLifted(0)) << "its own window lies below it";
    auto above = SceneObject::Create("Chest", screen);
    above->Add<UiRect>();
    above->Add<ImageView>();
    above->Add<Latecomer>()->act = [this] { tutorial->ExposeCustomObject(buttons[1], PointerPosition::top, 100); };
    Frames(1);
    EXPECT_FALSE(IsLifted(1));
    EXPECT_FALSE(tutorial->tutorialBackground->IsActive());
}

// A dialogue in front of the first button, as a trainer's offer.
class FirstTraining : public Pointing {
protected:
    FirstTraining() {
        window->Add<CanvasGroup>();
        panel = window->Add<UIPanel::Panel>();
        panel->Init();
        auto button = SceneObject::Create("Train", window);
        button->Add<UiRect>();
        button->Add<Button>();
        lesson->levelUpElement = button;
        lesson->blocker = SceneObject::Create("Blocker");
        lesson->blocker->SetActive(false);
        tutorial->tutorialIndex = 4;
        panel->Open();
        tutorial->CompleteTutorial(4);
        Frames(12);
    }
    using Progress = TimedUnitTutorialController::Progress;
    Ref<SceneObject> window = SceneObject::Create("Window", screen);
    Ref<UIPanel::Panel> panel;
    Ref<TimedUnitTutorialController> lesson = SceneObject::Create("Lesson")->Add<TimedUnitTutorialController>();
};

TEST_F(FirstTraining, HoldsTheStepUntilALevelIsPaid) {
    EXPECT_EQ(lesson->progress, Progress::LevelUpShown);
    EXPECT_EQ(tutorial->customObjectToExpose, lesson->levelUpElement);
    panel->Close();
    Frames(12);
    EXPECT_EQ(lesson->progress, Progress::Idle) << "the window was closed without a level";
    EXPECT_FALSE(tutorial->customObjectToExpose);
    panel->Open();
    tutorial->CompleteTutorial(4);
    Frames(12);
    EXPECT_EQ(tutorial->tutorialIndex, 4);
    lesson->OnLevelUpClicked();
    Frames(60);
    EXPECT_EQ(tutorial->tutorialIndex, 6);
    EXPECT_FALSE(lesson->blocker->IsActive());
}

TEST_F(FirstTraining, KeepsNobodyWhoCannotPay) {
    panel->Close();
    Frames(20);
    lesson->levelUpElement->Get<Button>()->isInteractable = false;
    panel->Open();
    tutorial->CompleteTutorial(4);
    Frames(12);
    EXPECT_EQ(tutorial->tutorialIndex, 6);
}

}  // namespace
