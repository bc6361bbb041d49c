// What a battle leaves to the player, once it has ended.
#include "field/battle/battle_ending.h"
#include "field/battle/roster/mvp_tracker.h"
#include "home/result/conclusion_controller.h"
#include "home/result/end_screen_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/analytics/gravity.h"
#include "tests/field/battle/battle_field.h"

namespace {

class BattleResult : public BattleFieldTest {
protected:
    BattleResult() {
        SceneObject::Create("Controller")->Add<EndScreenController>()->Init();
        StartConclusion();
    }
    static void StartConclusion() { SceneObject::Create("Controller")->Add<ConclusionController>()->Init(); }
    // As the game does it when it begins anew.
    static void RestartConclusion() {
        Destroy(Ref<SceneObject>(ConclusionController::Instance()->Object()));
        StartConclusion();
    }
};

TEST_F(BattleResult, BooksTheTrophiesAndPaysOnce) {
    auto trophies = ArenaProgressionController::Instance();
    auto money = CurrencyController::Instance();
    trophies->currentTrophies = 40;
    int coins = money->GetAmount(CurrencyType::Coin);
    BattleController::onEnded(true);
    auto conclusion = ConclusionController::Instance();
    int won = conclusion->gameConclusion->coins;
    EXPECT_GT(won, 0);
    EXPECT_EQ(trophies->currentTrophies, 40 + conclusion->gameConclusion->trophies);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins) << "it is paid in the menu";

    // Whoever starts the game again, and again, gets it once.
    for (int start = 0; start < 2; ++start) {
        RestartConclusion();
        PlayFor(0.5);
        EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins + won);
    }
}

// It is won from the moment in which it is decided: the celebration is for the eye.
TEST_F(BattleResult, HoldsForWhoLeavesWhileItIsCelebrated) {
    auto trophies = ArenaProgressionController::Instance();
    trophies->UpdateCurrentTrophiesInArena(40);
    auto lessons = TutorialController::Instance();
    lessons->gameElementTutorialIndex = StagedBattle::ChoosingUnits;
    lessons->tutorialIndex = MenuLesson::FirstPaidBattle;
    GameController::Instance()->TrackBattleStart();
    ASSERT_TRUE(ConclusionController::Instance()->gameLostQuit);
    battle->Start(battle->ending->ShowEndingReason(true, false));
    PlayFor(0.1);
    RestartConclusion();
    EXPECT_GT(trophies->currentTrophies, 40);
    EXPECT_EQ(GameController::Instance()->playerStats.wins, 1);
    EXPECT_EQ(GameController::Instance()->playerStats.loses, 0);
    EXPECT_TRUE(ConclusionController::Instance()->gameConclusion->win);
    EXPECT_EQ(SaveController::Instance()->Load<int>("TutorialIndex", false), MenuLesson::FirstReward);
}

TEST_F(BattleResult, IsReportedWithTheBestSoldier) {
    std::string named;
    Mistvale::GravityEngine::Gravity::vendor = [&](auto&, auto&, const Json::Object& report) {
        for (const auto& [key, value] : report)
            if (key == "card_mvp") named = value.template As<std::string>();
    };
    SceneObject::Create("Controller")->Add<AnalyticsController>()->Init();
    SceneObject::Create("Controller")->Add<MVPTracker>()->RegisterUnit("Scout", PlayingSide::Player);
    battle->Start(battle->ending->ShowEndingReason(true, false));
    PlayFor(20);
    Mistvale::GravityEngine::Gravity::vendor = nullptr;
    EXPECT_EQ(named, "Scout");
}

// Coins that nobody will get are not promised.
TEST_F(BattleResult, PromisesOnlyWhatIsPaid) {
    struct Case {
        int lesson;
        bool win, isPaid;
    };
    for (auto [lesson, win, isPaid] : {Case{1, false, false}, {1, true, true}, {20, false, true}}) {
        TutorialController::Instance()->tutorialIndex = lesson;
        BattleController::onEnded(win);
        EXPECT_EQ(ConclusionController::Instance()->gameConclusion->coins > 0, isPaid) << lesson << win;
    }
}

TEST_F(BattleResult, CountsABattleThatWasLeftAsLost) {
    auto trophies = ArenaProgressionController::Instance();
    trophies->UpdateCurrentTrophiesInArena(40);
    GameController::Instance()->TrackBattleStart();
    RestartConclusion();
    EXPECT_LT(trophies->currentTrophies, 40);
    EXPECT_EQ(GameController::Instance()->playerStats.loses, 1);
    EXPECT_FALSE(ConclusionController::Instance()->gameLostQuit);
}

}  // namespace
