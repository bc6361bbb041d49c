// Whole battles on every kind of ground, to their end.
#include "field/battlefield/curve_ground.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/units/agent_health.h"
#include "home/result/end_screen_controller.h"
#include "home/shell/pvp_showcase_handler.h"
#include "tests/scenes/grounds.h"
#include "tests/scenes/scripted_player.h"

namespace {

class BattleGrounds : public PlayerTest, public testing::WithParamInterface<const char*> {
protected:
    BattleGrounds() : PlayerTest({1600, 800}) { RunningGame::step = 0.05; }
    ~BattleGrounds() override { RunningGame::step = usualStep; }

    // Of a side's castle and units together.
    static float Strength(PlayingSide side) {
        const bool isPlayer = side == PlayingSide::Player;
        auto health = CastleHealthController::Instance();
        float strength = 100 * (isPlayer ? health->playerHealthFactor : health->enemyHealthFactor);
        auto units = UnitsController::Instance();
        for (auto& unit : isPlayer ? units->playerUnits : units->enemyUnits) strength += unit->agentHealth->health;
        return strength;
    }
    static float Height(float x) {
        float y = 0;
        EXPECT_TRUE(MapController::Instance()->TryGetTerrainYAtX(x, y));
        return y;
    }

private:
    const double usualStep = RunningGame::step;
};

TEST_P(BattleGrounds, BearWholeBattles) {
    const std::string kind = GetParam();
    Random::Seed(6);
    GameScene game([](SaveController& save) {
        save.Save("CurrentArenaIndex", false, 7);
        save.Save("CurrentTrophies", false, 1900);
        save.Save("HighestTrophyCount", false, 1900);
    });
    ChooseGround(kind);
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(20, [&] { return game.menu->inGameUI->IsActive(); }));
    EXPECT_EQ(game.battle->Gap() > 40, kind != "Islands") << "castles roll in from afar, but not out of the sea";
    ASSERT_TRUE(game.PlayUntil(60, [&] { return game.battle->matchStarted; }));
    EXPECT_EQ(kind == "Curves", bool(MapController::Instance()->ActiveMap()->Get<CurveGround>()));
    for (const auto& castle : game.battle->castles)
        EXPECT_LT(std::abs(std::remainder(castle->bottomPoint->transform.Angle(), 360.f)), 20);
    for (const auto& mover : game.battle->castleMovers)
        EXPECT_TRUE(mover->canMoveLeft && mover->canMoveRight) << "a castle begins at the end of its way";
    game.PlayFor(1.5);
    KeepShot("battle_" + kind + "_0");
    EXPECT_FALSE(game.menu->pvpShowcaseHandler->Object()->IsActive()) << "the announcement covers the first turn";

    EXPECT_EQ(kind == "Tower", TowerGenerator::Instance() && TowerGenerator::Instance()->holder->IsActiveInHierarchy());
    if (auto ground = MapController::Instance()->ActiveMap()->Get<CrateredGround>(); ground && kind != "Movers") {
        const float before = Height(20);
        ground->ProjectileTerrainHit({20, before}, 3);
        EXPECT_NEAR(Height(20), before - 2, 0.1f);
    }
    const float player = Strength(PlayingSide::Player), enemy = Strength(PlayingSide::Enemy);
    ScriptedPlayer scripted(game, 5, 3);
    for (int turn = 1; turn < 40 && scripted.TakeTurn(); ++turn) {
        if (turn != 3 && turn != 6) continue;
        game.PlayFor(1);
        KeepShot("battle_" + kind + "_" + std::to_string(turn));
    }
    EXPECT_TRUE(game.battle->endedMatch);
    EXPECT_LT(Strength(PlayingSide::Enemy), enemy - 20) << "the player never hits";
    EXPECT_TRUE(Strength(PlayingSide::Player) < player - 5 || kind != "Curves") << "the opponent finds no arc";
}

INSTANTIATE_TEST_SUITE_P(All, BattleGrounds, testing::Values("Curves", "Islands", "Movers", "Tower"),
                         [](const auto& info) { return std::string(info.param); });

}  // namespace
