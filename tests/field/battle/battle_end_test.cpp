#include "tests/field/battle/battle_field.h"

namespace {

using enum PlayingSide;

class BattleEnd : public BattleFieldTest {
protected:
    bool HasEnded() const { return EndScreenController::Instance()->calledEnd; }
    bool HasWon() const { return ConclusionController::Instance()->gameConclusion->win; }
};

TEST_F(BattleEnd, ComesWhenTheSideAboutToPlayHasNoCastle) {
    CastleHealthController::Instance()->enemyCastleDestroyed = true;
    UnitsController::Instance()->enemyUnits.clear();
    BeginTurn(Enemy);
    PlayFor(12);
    ASSERT_TRUE(HasEnded());
    EXPECT_TRUE(HasWon());
}

TEST_F(BattleEnd, LetsTheEnemyAnswerWhenThePlayerFellsHisOwnCastle) {
    BeginTurn(Player);
    PlayFor(2);
    Shoot();
    CastleHealthController::Instance()->playerCastleDestroyed = true;
    Random::Script({1});
    battle->ProjectileDestroyed();
    PlayFor(2.5);
    EXPECT_FALSE(battle->endedMatch);
    EXPECT_EQ(battle->CurrentSide(), Enemy);
    battle->OnSuccessfulBotShot();
    UnitsController::Instance()->playerUnits.clear();
    battle->ProjectileDestroyed();
    PlayFor(14);
    ASSERT_TRUE(HasEnded());
    EXPECT_FALSE(HasWon());
}

TEST_F(BattleEnd, ComesWhenAllSoldiersAreGone) {
    UnitsController::Instance()->playerUnits.clear();
    BeginTurn(Player);
    PlayFor(14);
    ASSERT_TRUE(HasEnded());
    EXPECT_FALSE(HasWon());
}

TEST_F(BattleEnd, GoesToTheBetterCastleWhenTheRoundsAreOver) {
    auto health = CastleHealthController::Instance();
    health->playerHealthFactor = 0.39f;
    health->enemyHealthFactor = 0.4f;
    RoundsAndShotsLimit::Instance()->rounds = 0;
    BeginTurn(Player);
    PlayFor(14);
    ASSERT_TRUE(HasEnded());
    EXPECT_FALSE(HasWon());
}

TEST_F(BattleEnd, BooksTheTrophiesAndPaysOnce) {
    auto trophies = ArenaProgressionController::Instance();
    auto money = CurrencyController::Instance();
    trophies->currentTrophies = 40;
    int coins = money->GetAmount(CurrencyType::Coin);
    EndScreenController::Instance()->TriggerEnd(true);
    auto conclusion = ConclusionController::Instance();
    int won = conclusion->gameConclusion->coins;
    EXPECT_GT(won, 0);
    EXPECT_EQ(trophies->currentTrophies, 40 + conclusion->gameConclusion->trophies);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins) << "it is paid in the menu";

    // Whoever starts the game again, and again, gets it once.
    for (int start = 0; start < 2; ++start) {
        Destroy(Ref<SceneObject>(ConclusionController::Instance()->Object()));
        SceneObject::Create("Controller")->Add<ConclusionController>()->Init();
        PlayFor(0.5);
        EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins + won);
    }
}

TEST_F(BattleEnd, CountsABattleThatWasLeftAsLost) {
    auto trophies = ArenaProgressionController::Instance();
    trophies->UpdateCurrentTrophiesInArena(40);
    GameController::Instance()->TrackBattleStart();
    Destroy(Ref<SceneObject>(ConclusionController::Instance()->Object()));
    SceneObject::Create("Controller")->Add<ConclusionController>()->Init();
    EXPECT_LT(trophies->currentTrophies, 40);
    EXPECT_EQ(GameController::Instance()->playerStats.loses, 1);
    EXPECT_FALSE(ConclusionController::Instance()->gameLostQuit);
}

}  // namespace
