#include "engine/input/input.h"
#include "field/combat/shots_in_air.h"
#include "tests/field/battle/battle_field.h"

namespace {

using enum PlayingSide;

class BattleEnd : public BattleFieldTest {
protected:
    BattleEnd() {
        BattleController::onEnded.Add(battle, [this](bool win) { ends.push_back(win); });
    }

    std::vector<bool> ends;  // whether the player has won
};

TEST_F(BattleEnd, ComesWhenTheSideAboutToPlayHasNoCastle) {
    CastleHealthController::Instance()->enemyCastleDestroyed = true;
    UnitsController::Instance()->enemyUnits.clear();
    BeginTurn(Enemy);
    PlayFor(12);
    EXPECT_EQ(ends, std::vector{true});
}

TEST_F(BattleEnd, LetsTheEnemyAnswerWhenThePlayerFellsHisOwnCastle) {
    BeginTurn(Player);
    PlayFor(2);
    Shoot();
    CastleHealthController::Instance()->playerCastleDestroyed = true;
    Random::Script({1});
    battle->shots->ProjectileDestroyed();
    PlayFor(2.5);
    EXPECT_FALSE(battle->endedMatch);
    EXPECT_EQ(battle->CurrentSide(), Enemy);
    battle->OnSuccessfulBotShot();
    UnitsController::Instance()->playerUnits.clear();
    battle->shots->ProjectileDestroyed();
    PlayFor(14);
    EXPECT_EQ(ends, std::vector{false});
}

TEST_F(BattleEnd, ComesWhenAllSoldiersAreGone) {
    UnitsController::Instance()->playerUnits.clear();
    BeginTurn(Player);
    PlayFor(14);
    EXPECT_EQ(ends, std::vector{false});
}

TEST_F(BattleEnd, IsHurriedByATap) {
    Input::Start();
    UnitsController::Instance()->playerUnits.clear();
    BeginTurn(Player);
    PlayFor(2);
    Input::TellTouch(0, Touch::Phase::Began, {10, 10});
    PlayFor(2);
    EXPECT_EQ(ends, std::vector{false});
    EXPECT_EQ(Time::Scale(), 1) << "the result takes its time";
}

TEST_F(BattleEnd, GoesToTheBetterCastleWhenTheRoundsAreOver) {
    auto health = CastleHealthController::Instance();
    health->playerHealthFactor = 0.39f;
    health->enemyHealthFactor = 0.4f;
    RoundsAndShotsLimit::Instance()->rounds = 0;
    BeginTurn(Player);
    PlayFor(14);
    EXPECT_EQ(ends, std::vector{false});
}

}  // namespace
