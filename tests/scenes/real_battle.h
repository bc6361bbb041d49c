#pragma once

#include "engine/draw/camera.h"
#include "field/battle/turn_clock.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/enemy_aim_controller.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent_health.h"
#include "player/catalogue/unit_data.h"
#include "tests/scenes/grounds.h"
#include "tests/scenes/progress.h"
#include "tests/scenes/scripted_player.h"

// A battle as players have it in the fourth arena: the castles, the ground and the distance are the game's. Whatever
// flies, strikes or is carried by a castle is tested here.
//
//     Begin("Pirate");
//     FireAt(Inside(PlayingSide::Enemy));
//     EXPECT_LT(Standing(PlayingSide::Enemy), whole);
class RealBattle : public PlayerTest {
protected:
    explicit RealBattle(Vec2 size = {1000, 500}) : PlayerTest(size) {}

    // Both sides bring this unit along, and the player has it in hand. The ground is one that `ChooseGround` knows.
    void Begin(const std::string& unit = "Wrecker", const std::string& ground = "") {
        TakeAlong(unit);
        if (!ground.empty()) ChooseGround(ground);
        Fight();
    }
    void TakeAlong(const std::string& unit) {
        Progress player = progress;
        player.deck = {unit};
        player.TakeDeck();
        game.EnterMenu();
        battle = game.battle;
        UnitsController::Instance()->overrideEnemyBotUnitIds = {unit};
    }
    // From the menu until the player is to play. He has all the time in the world.
    void Fight() {
        battle->alwaysStartPlayerSide = true;
        game.menu->PlayGame();
        ASSERT_TRUE(HurryUntil(60, [&] { return game.IsPlayersTurn(); }));
        battle->clock->maxTimeForTurn = battle->clock->timer = 10000;
        auto units = UnitsController::Instance();
        for (const auto& unit : units->playerUnits)
            if (unit->unitData->cardID == units->overrideEnemyBotUnitIds.front()) units->SelectUnit(unit->Object());
        game.PlayFor(0.5);
    }

    // ---- Places

    Ref<CastleManager> Castle(PlayingSide side) const { return battle->castles[size_t(side)]; }
    static float Ground(float x) {
        float y = 0;
        EXPECT_TRUE(MapController::Instance()->TryGetTerrainYAtX(x, y));
        return y;
    }
    // So far from the castle's front towards the other one, and so high above the ground.
    Vec2 Before(PlayingSide side, float away, float height) const {
        const Vec2 walls = Castle(side)->GetMinMaxX();
        const float x = side == PlayingSide::Player ? walls.y + away : walls.x - away;
        return {x, Ground(x) + height};
    }
    // In the middle of its walls.
    Vec2 Inside(PlayingSide side) const {
        const Vec2 x = Castle(side)->GetMinMaxX(), y = Castle(side)->GetMinMaxY();
        return Vec2(x.x + x.y, y.x + y.y) / 2;
    }
    int Standing(PlayingSide side) const {
        int pixels = 0;
        for (const auto& piece : Castle(side)->StandingPieces()) pixels += piece->GetPixelsCount();
        return pixels;
    }

    // ---- Shots

    // With the unit that was taken along: the player pulls as it takes to reach the place, and so does the opponent in
    // its own way.
    void FireAt(Vec2 target, PlayingSide shooter = PlayingSide::Player) {
        if (shooter == PlayingSide::Player) return ScriptedPlayer(game, 1, 0).FireAt(target);
        battle->currentPlayerIndex = int(shooter);
        EnemyAimController::Instance()->FireAtTarget(target, 0);
        game.PlayFor(0.1);
    }
    Ref<Projectile> Throw(const char* kind, Vec2 from, Vec2 velocity, PlayingSide side = PlayingSide::Player) {
        auto data = ProjectileData::Find(kind);
        auto shot = Instantiate(data->gObject, from)->Get<Projectile>();
        shot->Init(velocity.Normalized(), velocity.Length(), data, 0, side);
        ShotsInAir::Ticket().Launch(shot->Object(), false);
        return shot;
    }
    void PlayUntilAllHaveEnded(double longest) {
        EXPECT_TRUE(game.PlayUntil(longest, [&] { return battle->shots->projectilesAmount == 0; }));
    }
    // Few pictures of what nobody looks at.
    static bool HurryUntil(double seconds, auto condition) {
        Time::SetScale(5);
        const bool isMet = GameScene::PlayUntil(seconds / 5, condition);
        Time::SetScale(1);
        return isMet;
    }

    const Progress progress{.arena = 4, .trophies = 920, .moreBlocks = 8, .upgrades = 8, .unitLevel = 3};
    GameScene game{[this](SaveController& save) { progress.Write(save); }};
    Ref<BattleController> battle;
};
