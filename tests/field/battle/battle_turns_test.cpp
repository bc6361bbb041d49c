#include "core/sound_players/sound_controller_units.h"
#include "engine/physics/rigid_body.h"
#include "tests/field/battle/battle_field.h"

namespace {

using enum PlayingSide;
using Sides = std::vector<PlayingSide>;

class BattleTurns : public BattleFieldTest {};

TEST_F(BattleTurns, EndWithTheLastProjectileOfAShot) {
    BeginTurn(Player);
    PlayFor(2);
    Shoot(3);
    battle->shots->AddProjectileToAmount(1);  // one of them was doubled
    battle->shots->AddProjectileToAmount(1);  // a cannon has joined in
    for (int landed = 0; landed < 4; ++landed) battle->shots->ProjectileDestroyed();
    EXPECT_EQ(endedTurns, Sides{});
    battle->shots->ProjectileDestroyed();
    battle->shots->ProjectileDestroyed();  // something late
    EXPECT_EQ(endedTurns, Sides{Player});
    EXPECT_EQ(battle->turnCounter, 1);
    EXPECT_EQ(battle->CurrentSide(), Enemy);
}

struct Pause {
    float askedFor;
    int roundsLeft;
    double seconds;
    friend void PrintTo(const Pause& pause, std::ostream* out) {
        *out << pause.askedFor << "s_" << pause.roundsLeft << "rounds";
    }
};
class PauseBetweenTurns : public BattleFieldTest, public testing::WithParamInterface<Pause> {};

TEST_P(PauseBetweenTurns, IsAsLongAsItsEventsTake) {
    BeginTurn(Enemy);
    RoundsAndShotsLimit::Instance()->rounds = GetParam().roundsLeft + 1;
    PlayFor(0.5);
    Shoot();
    battle->additionalDelayAfterTurnEnd = GetParam().askedFor;
    battle->shots->ProjectileDestroyed();
    double ended = Time::Now();
    PlayFor(6);
    ASSERT_EQ(startedTurns, (Sides{Enemy, Player}));
    // The marker of the enemy's turn fades for 0.3 s before the player's turn is announced.
    EXPECT_NEAR(startTimes.back() - ended - 0.3, GetParam().seconds, 0.15);
    EXPECT_EQ(battle->additionalDelayAfterTurnEnd, 0);
}
INSTANTIATE_TEST_SUITE_P(Battle, PauseBetweenTurns,
                         testing::Values(Pause{0, 8, 2}, Pause{2.5f, 8, 4.5}, Pause{0, 3, 3.25}, Pause{0, 1, 3.25}));

TEST_F(BattleTurns, PassWhenTheClockRunsOut) {
    battle->clock->maxTimeForTurn = 5;
    BeginTurn(Player);
    PlayFor(4);
    EXPECT_TRUE(ProjectileController::Instance()->canFire);
    PlayFor(2);
    EXPECT_FALSE(ProjectileController::Instance()->canFire);
    EXPECT_EQ(endedTurns, Sides{Player});
    EXPECT_EQ(battle->CurrentSide(), Enemy);
    EXPECT_EQ(UnitsController::Instance()->playerUnits.front()->shotsLeft, 3);
}

TEST_F(BattleTurns, LeaveNothingOfASlowBotBehind) {
    battle->clock->maxTimeForTurn = 0.8f;  // it thinks for at least a second
    BeginTurn(Enemy);
    PlayFor(1);
    EXPECT_EQ(endedTurns, Sides{Enemy});
    battle->clock->maxTimeForTurn = 30;
    PlayFor(6);
    EXPECT_EQ(battle->CurrentSide(), Player);
    EXPECT_EQ(battle->shotsTaken, 0);
    EXPECT_FALSE(battle->shotInProgress);
    battle->OnSuccessfulBotShot();
    EXPECT_FALSE(battle->shotInProgress);
    Shoot();
    battle->shots->ProjectileDestroyed();
    EXPECT_EQ(endedTurns, (Sides{Enemy, Player}));
}

TEST_F(BattleTurns, StopACastleThatStillDrives) {
    battle->clock->maxTimeForTurn = 1.2f;
    BeginTurn(Enemy);
    Random::ForgetScript();
    battle->StopAllRoutines();
    Random::Script({0, 0.1});  // it wants to move, after a short wait
    battle->TriggerBattle();
    PlayFor(0.9);
    EXPECT_NE(battle->castleMovers[1]->moveDirection, 0);
    PlayFor(1.5);
    EXPECT_EQ(endedTurns, Sides{Enemy});
    EXPECT_EQ(battle->castleMovers[1]->moveDirection, 0);
}

TEST_F(BattleTurns, KeepTheirPauseWhenThePlayersCastleRollsOutLate) {
    battle->clock->maxTimeForTurn = 3;
    BeginTurn(Player);
    PlayFor(2);
    battle->HidePlayerCastle();  // it drives until the clock runs out
    PlayFor(1.6);
    ASSERT_EQ(endedTurns, Sides{Player});
    battle->TriggerBattle();  // and has come to rest
    PlayFor(1);
    EXPECT_EQ(startedTurns, Sides{Player});
    for (int i = 0; i < 128 && startedTurns.size() < 2; ++i) Frames(1);
    EXPECT_EQ(startedTurns, (Sides{Player, Enemy}));
}

TEST_F(BattleTurns, ArmTheNextUnitWhenTheChosenOneDies) {
    BeginTurn(Player);
    PlayFor(3);
    auto& living = UnitsController::Instance()->playerUnits;
    auto aim = ProjectileController::Instance();
    auto first = aim->tempAgent;
    std::erase(living, first);
    PlayFor(0.1);
    EXPECT_TRUE(aim->canFire);
    EXPECT_EQ(aim->tempAgent, living.front());
    living.clear();
    PlayFor(0.1);
    EXPECT_FALSE(aim->canFire);
    EXPECT_EQ(endedTurns, Sides{Player});
}

TEST_F(BattleTurns, AimAtTheCastleWhenNobodyIsLeft) {
    UnitsController::Instance()->playerUnits.clear();
    BotController::Instance()->aimingOffset = 0;
    Vec3 target = EnemyAimController::Instance()->PickTargetForEnemyBot();
    EXPECT_NEAR(target.x, -15, 0.01);
    EXPECT_NEAR(target.y, 2, 0.01);
}

TEST_F(BattleTurns, EndWithAProjectileThatIsDestroyedWithoutAWord) {
    BeginTurn(Player);
    PlayFor(2);
    Shoot(2);
    for (int i = 0; i < 2; ++i) {
        auto shell = MakeObject({});
        battle->shots->AddProjectile(shell);
        PlayFor(0.1);
        EXPECT_EQ(endedTurns, Sides{});
        Destroy(shell);
        PlayFor(0.1);
    }
    EXPECT_EQ(endedTurns, Sides{Player});
}

TEST_F(BattleTurns, CountAProjectileOnceThoughItEndsTwice) {
    BeginTurn(Player);
    PlayFor(2);
    battle->TriggerShoot();
    ShotsInAir::Ticket ticket(2);
    const auto first = MakeObject({}), second = MakeObject({});
    ticket.Launch(first);
    ticket.Launch(second);
    for (int i = 0; i < 2; ++i) ShotsInAir::End(first);
    EXPECT_EQ(endedTurns, Sides{});
    ShotsInAir::End(second);
    EXPECT_EQ(endedTurns, Sides{Player});
}

TEST_F(BattleTurns, GiveSoldiersTheirVoices) {
    EXPECT_TRUE(SoundControllerUnits::isBattleWaiting());
    BeginTurn(Player);
    EXPECT_FALSE(SoundControllerUnits::isBattleWaiting());
}

// What never came, and what has flown so high that it won't be back soon.
TEST_F(BattleTurns, DontWaitLongForWhatNobodySees) {
    for (bool isInTheSky : {false, true}) {
        BeginTurn(Player);
        PlayFor(2);
        Shoot(2);
        auto shell = MakeObject({0, 5});
        battle->shots->AddProjectile(shell);
        battle->shots->ProjectileDestroyed();
        PlayFor(9);
        EXPECT_EQ(endedTurns, Sides{}) << "it could be seen";
        if (isInTheSky)
            shell->transform.SetPosition({0, 300});
        else
            Destroy(shell);
        battle->shots->AddProjectileToAmount(1);
        PlayFor(5);
        EXPECT_EQ(endedTurns, Sides{});
        PlayFor(3);
        EXPECT_EQ(std::exchange(endedTurns, {}), Sides{Player});
        EXPECT_FALSE(shell) << "it may not strike in the other side's turn";
        EXPECT_EQ(TakeErrors().size(), 1u) << "no shot of the game may come to this";
        PlayFor(1);
    }
}

// However long it is up there.
TEST_F(BattleTurns, WaitForAShotThatFallsDownAgain) {
    BeginTurn(Player);
    PlayFor(2);
    Shoot();
    auto shell = MakeObject({0, 12});
    shell->Add<RigidBody>()->SetGravityScale(0.3f);
    shell->Get<RigidBody>()->Push({0, 25});
    ShotsInAir::instance->AddProjectile(shell);
    PlayFor(17);
    ASSERT_TRUE(shell);
    EXPECT_LT(shell->transform.Position().y, 20);
    EXPECT_EQ(endedTurns, Sides{});
    ShotsInAir::End(shell);
    EXPECT_EQ(endedTurns, Sides{Player});
}

TEST(BattleClock, ShowsWholeSeconds) {
    EXPECT_EQ(TurnClock::SecondsShown(4.996f), 5);
    EXPECT_EQ(TurnClock::SecondsShown(4.994f), 4);
    EXPECT_EQ(TurnClock::SecondsShown(-1), 0);
    EXPECT_FLOAT_EQ(TurnClock::SliderShown(0.5f), 0.525f);
    EXPECT_EQ(TurnClock::SliderShown(0), 0);
    EXPECT_EQ(TurnClock::SliderShown(2), 1);
}

TEST(BattleTargets, LieInTheLowestPart) {
    std::vector<Vec2> points{{0, 0}, {0, 5}, {0, 10}};
    EXPECT_EQ(EnemyAimController::GetBottomPercentagePoints(points, 0.3f), std::vector<Vec2>{points[0]});
    EXPECT_EQ(EnemyAimController::GetBottomPercentagePoints(points, 2), points);
}

}  // namespace
