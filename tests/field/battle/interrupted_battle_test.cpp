#include "field/battle/away_from_game_controller.h"
#include "field/battle/no_internet_controller.h"
#include "tests/field/battle/battle_field.h"

namespace {

class InterruptedBattle : public BattleFieldTest {
protected:
    InterruptedBattle() {
        network = MakeObject({})->Add<NoInternetController>();
        away = MakeObject({})->Add<AwayFromGameController>();
        network->noConnectionUI = MakeHidden();
        network->popUpLostGame = away->popUpLostGame = lost = MakeHidden();
        network->Init();
        away->Init();
    }
    ~InterruptedBattle() override { Time::SetScale(1); }

    static Ref<SceneObject> MakeHidden() {
        auto object = MakeObject({});
        object->SetActive(false);
        return object;
    }
    void LeaveFor(float seconds) {
        away->awayTimeLimit = 30 - seconds;  // as if the rest had passed already
        away->OnPaused(true);
        away->OnPaused(false);
    }

    Ref<NoInternetController> network;
    Ref<AwayFromGameController> away;
    Ref<SceneObject> lost;
};

TEST_F(InterruptedBattle, GoesOnAsFastAsBeforeOnceTheNetworkIsBack) {
    Time::SetScale(3);
    for (int i = 0; i < 2; ++i) {  // each time there are 30 seconds
        network->simulateInternetLoss = true;
        PlayFor(20);
        EXPECT_TRUE(network->noConnectionUI->IsActive());
        EXPECT_EQ(Time::Scale(), 0);
        network->simulateInternetLoss = false;
        PlayFor(2.5);
        EXPECT_FALSE(network->noConnectionUI->IsActive());
        EXPECT_EQ(Time::Scale(), 3);
    }
    EXPECT_FALSE(lost->IsActive());
}

TEST_F(InterruptedBattle, StaysFrozenWhenTheNetworkOnlyFlickers) {
    network->simulateInternetLoss = true;
    PlayFor(5);
    network->simulateInternetLoss = false;
    PlayFor(1);
    network->simulateInternetLoss = true;
    PlayFor(3);
    EXPECT_TRUE(network->noConnectionUI->IsActive());
    EXPECT_EQ(Time::Scale(), 0);
    PlayFor(25);
    EXPECT_TRUE(lost->IsActive());
}

TEST_F(InterruptedBattle, IsNotLostWhenTheNetworkIsBackInTheLastMoment) {
    network->reconnectTimeLimit = 29.5;  // it ends between two looks at the network
    network->simulateInternetLoss = true;
    while (!network->isInternetLost) PlayFor(0.1);
    PlayFor(29.3);
    network->simulateInternetLoss = false;
    PlayFor(0.3);
    EXPECT_FALSE(lost->IsActive());
    PlayFor(3);
    EXPECT_FALSE(lost->IsActive());
    EXPECT_FALSE(network->noConnectionUI->IsActive());
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(InterruptedBattle, StandsStillWhileThePlayerIsAway) {
    Time::SetScale(3);
    const double left = Time::Now();
    away->OnPaused(true);
    PlayFor(10);
    EXPECT_LT(Time::Now() - left, 0.1);
    away->OnPaused(false);
    EXPECT_EQ(Time::Scale(), 3);
    for (const bool isLost : {true, false}) {  // the first time he was here, and in a hurry
        network->simulateInternetLoss = isLost;
        PlayFor(2.5);
    }

    Time::SetScale(1);
    away->OnPaused(true);
    network->simulateInternetLoss = true;
    PlayFor(2);
    away->OnPaused(false);
    PlayFor(1);
    EXPECT_EQ(Time::Scale(), 0) << "the network is still gone";
    network->simulateInternetLoss = false;
    PlayFor(2.5);
    EXPECT_EQ(Time::Scale(), 1);
}

// He had minimised the game while it looked for an opponent.
TEST_F(InterruptedBattle, WaitsForThePlayerWhoWasAwayWhenItBegan) {
    auto game = GameController::Instance();
    game->gameSection = GameSection::mainMenu;
    away->awayTimeLimit = 0;
    away->OnPaused(true);
    PlayFor(1);
    EXPECT_EQ(Time::Scale(), 1) << "the search goes on";
    game->gameSection = GameSection::inGame;
    PlayFor(1);
    EXPECT_EQ(Time::Scale(), 0);
    away->OnPaused(false);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(lost->IsActive()) << "he has missed nothing";
}

// Only where there is something to lose.
TEST_F(InterruptedBattle, IsLostByThoseWhoStayAway) {
    auto game = GameController::Instance();
    auto lessons = TutorialController::Instance();
    const auto stayOffline = [&] {
        network->simulateInternetLoss = true;
        PlayFor(33);
        const bool isLost = lost->IsActive();
        network->simulateInternetLoss = false;
        PlayFor(3);
        return isLost;
    };
    const auto isSafe = [&] {
        LeaveFor(31);
        return !lost->IsActive() && !stayOffline();
    };
    game->gameSection = GameSection::mainMenu;
    EXPECT_TRUE(isSafe());
    game->gameSection = GameSection::inGame;
    lessons->gameElementTutorialIndex = 0;
    EXPECT_TRUE(isSafe());
    lessons->gameElementTutorialIndex = 3;
    battle->endedMatch = true;
    EXPECT_TRUE(isSafe()) << "the battle was decided before";
    battle->endedMatch = false;

    LeaveFor(29);
    EXPECT_FALSE(lost->IsActive());
    EXPECT_TRUE(stayOffline());
    EXPECT_FALSE(network->noConnectionUI->IsActive());
    lost->SetActive(false);
    LeaveFor(31);
    EXPECT_TRUE(lost->IsActive());
}

}  // namespace
