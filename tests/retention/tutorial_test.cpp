// How far a new player has got, and where they go on after leaving in the middle.
#include "retention/tutorial_controller.h"
#include "tests/core/game_world.h"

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

}  // namespace
