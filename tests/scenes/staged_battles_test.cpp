// A new player's first battles. Whoever stops to read their lessons loses that turn at most: the next one is all his.
#include "field/battle/hud/world_space_ui.h"
#include "field/battle/turn_clock.h"
#include "home/shell/settings_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "tests/scenes/scripted_player.h"

namespace {

class StagedBattles : public PlayerTest {
protected:
    explicit StagedBattles(Vec2 size = {1000, 500}) : PlayerTest(size) {}

    // With what the player has learned in the menu by then.
    void Begin(int staged) {
        constexpr int learned[] = {MenuLesson::FirstPaidBattle, MenuLesson::FirstPaidBattle, MenuLesson::FightAgain};
        Random::Seed(uint64_t(staged) + 1);
        game.emplace([&](SaveController& save) {
            save.Save("TutorialIndex", false, learned[staged]);
            save.Save("GameElementTutorialIndex", false, staged);
        });
        if (staged != StagedBattle::Aiming) game->menu->PlayGame();
        battle = game->battle;
        tutorial = TutorialController::Instance();
        aim = ProjectileController::Instance();
        controls = CastleMoveControls::Instance();
    }

    bool HurryUntil(auto condition) {
        Time::SetScale(5);
        const bool isMet = game->PlayUntil(60, condition);
        Time::SetScale(1);
        return isMet;
    }
    bool WaitForTurn() {
        const bool hasCome = HurryUntil([&] { return aim->canFire; });
        game->PlayFor(0.5);
        return hasCome;
    }

    // What teaches, and whatever it has dimmed.
    std::string Pointing() const {
        const std::pair<const char*, Ref<SceneObject>> things[] = {{"arrow", tutorial->pointer},
                                                                   {"veil", tutorial->tutorialBackground},
                                                                   {"hand", aim->tutorialAimPointer},
                                                                   {"aim", aim->tutorialAimDirection},
                                                                   {"words", controls->whyToDrive}};
        std::string seen;
        for (const auto& [name, thing] : things)
            if (thing->IsActiveInHierarchy()) seen += std::string(name) + " ";
        return seen;
    }

    // He looks at other things meanwhile.
    void BreakOff() {
        const std::string lesson = Pointing();
        for (bool isAway : {true, false}) {
            Application::onPaused(isAway);
            game->PlayFor(0.5);
        }
        auto settings = PanelController::Find<SettingsPanel>();
        settings->Open();
        game->PlayFor(1);
        game->Pull({-300, -66});
        game->LetGo({-300, -66});
        EXPECT_FALSE(battle->shotInProgress);
        settings->Close();
        game->PlayFor(1);
        EXPECT_EQ(Pointing(), lesson) << "it goes on";
    }

    // The opponent plays, and nothing points at anything.
    void LetTimeRunOut() {
        ASSERT_TRUE(HurryUntil([&] { return battle->CurrentSide() == PlayingSide::Enemy; }));
        ASSERT_TRUE(HurryUntil([&] {
            EXPECT_EQ(Pointing(), "") << "in the opponent's turn";
            return battle->CurrentSide() == PlayingSide::Player || HasFailure();
        }));
    }

    void Drive(const Ref<SceneObject>& arrow) {
        const float before = battle->castles[0]->GetMinMaxX().x;
        RunningGame::Press(arrow, 0.4);
        ASSERT_TRUE(WaitForTurn());
        EXPECT_GT(std::abs(battle->castles[0]->GetMinMaxX().x - before), 0.1f) << "can't drive";
    }
    void Choose(size_t place) {
        auto units = UnitsController::Instance();
        RunningGame::Press(units->unitSelectors[place]);
        game->PlayFor(0.3);
        EXPECT_EQ(aim->tempAgent, units->playerUnits[place]) << "can't choose";
    }
    // All that he has learned so far.
    void ExpectFreeTurn() {
        if (tutorial->CanMove()) Drive(controls->leftButton);
        if (tutorial->CanChooseUnit())
            for (size_t place = UnitsController::Instance()->playerUnits.size(); place-- > 0;) Choose(place);
        const Vec2 pull = Vec2(-300, -66);
        game->Pull(pull);
        EXPECT_TRUE(aim->enoughForceToFire) << "can't aim";
        game->LetGo(pull);
        EXPECT_TRUE(battle->shotInProgress) << "can't fire";
    }

    std::optional<GameScene> game;
    Ref<BattleController> battle;
    Ref<TutorialController> tutorial;
    Ref<ProjectileController> aim;
    Ref<CastleMoveControls> controls;
};

TEST_F(StagedBattles, TakeNoMoreThanOneTurnFromWhoReads) {
    for (int staged : {StagedBattle::Aiming, StagedBattle::ChoosingUnits, StagedBattle::Driving})
        for (int turnsOfReading : {1, 2}) {
            SCOPED_TRACE("battle " + std::to_string(staged) + ", " + std::to_string(turnsOfReading) + " turns");
            Begin(staged);
            for (int turn = 0; turn < turnsOfReading; ++turn) {
                ASSERT_TRUE(WaitForTurn());
                BreakOff();
                if (battle->clock->timer == battle->clock->maxTimeForTurn) {  // the first lessons take their time
                    game->PlayFor(40);
                    ASSERT_EQ(battle->CurrentSide(), PlayingSide::Player);
                    ExpectFreeTurn();
                }
                LetTimeRunOut();
            }
            ASSERT_TRUE(WaitForTurn());
            ExpectFreeTurn();
            game.reset();
        }
}

// The second one would even hit.
TEST_F(StagedBattles, ShakeTheArrowAtPullsUnlikeTheHands) {
    Begin(StagedBattle::Aiming);
    ASSERT_TRUE(WaitForTurn());
    for (const Vec2 pull : {Vec2(-250, 160), Vec2(-300, -100)}) {
        game->Pull(pull);
        game->LetGo(pull);
        EXPECT_FALSE(battle->shotInProgress) << pull.y;
        EXPECT_EQ(Pointing(), "hand aim ");
        EXPECT_NE(aim->tutorialAimDirection->transform.LocalAngle(), aim->tutorialTargetAngle);
        game->PlayFor(1);
        EXPECT_EQ(Pointing(), "hand ");
    }
}

class DrivingLesson : public StagedBattles, public testing::WithParamInterface<ScreenSize> {
protected:
    DrivingLesson() : StagedBattles(GetParam()) {}
};

// It stands beside the words, wherever the opponent is.
TEST_P(DrivingLesson, LeavesTheDistanceToBeRead) {
    Begin(StagedBattle::Driving);
    ASSERT_TRUE(WaitForTurn());
    KeepShot("lesson_driving_" + std::to_string(int(GetParam().x)) + "_" + std::to_string(int(GetParam().y)));
    const auto distance = WorldSpaceUI::Instance()->castleIndicator;
    ASSERT_TRUE(distance->IsActive());
    EXPECT_LT(controls->whyToDrive->Get<UiRect>()->WorldCorners()[2].x, distance->Get<UiRect>()->WorldCorners()[0].x);
}

INSTANTIATE_TEST_SUITE_P(Screens, DrivingLesson,
                         testing::Values(ScreenSize(1600, 779), ScreenSize(1000, 500), ScreenSize(1000, 750),
                                         ScreenSize(1260, 540)));

}  // namespace
