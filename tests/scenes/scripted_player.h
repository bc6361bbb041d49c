#pragma once
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/ballistics.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/spike_trigger_show_panel.h"
#include "field/combat/units/agent.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

// Plays a battle with the finger, as a sensible person would: takes one of the units, stays with his target until it
// has fallen, pulls for the arc that leads over the hills, and misses by a little.
class ScriptedPlayer {
public:
    ScriptedPlayer(RunningGame& game, uint64_t seed, float clumsiness = 1)
        : game(game), chance(seed), clumsiness(clumsiness) {}

    float mobility = 0.2f;  // the share of turns in which he drives

    // False when the battle is over instead.
    bool TakeTurn() {
        auto isAsked = [this] { return game.IsPlayersTurn() || game.battle->endedMatch; };
        if (!game.PlayUntil(90, isAsked) || game.battle->endedMatch) return false;
        const auto wheels = game.battle->castleMovers[0];
        EXPECT_TRUE(wheels->canMoveLeft || wheels->canMoveRight) << "the castle is locked in";
        if (chance.Value() < mobility) Drive();
        if (game.battle->endedMatch) return false;
        auto units = UnitsController::Instance();
        if (units->playerUnits.empty()) return true;
        units->SelectUnit(units->playerUnits[size_t(chance.Range(0, int(units->playerUnits.size())))]->Object());
        game.PlayFor(0.5);
        FireAt(Target());
        return true;
    }

    // With the unit that is chosen.
    void FireAt(Vec2 target) {
        auto aim = ProjectileController::Instance();
        if (!aim->canFire || !aim->projectileData) return;
        Vec2 pull = PullFor(aim->firingPosition.XY(), target, *aim->projectileData, aim->minMaxDistance);
        game.Pull(pull);
        game.LetGo(pull);
        SetOff(target);
    }

private:
    // A little to one side. The turn begins anew when the castle has come to rest, or its last walls fall on the way.
    void Drive() {
        auto controls = CastleMoveControls::Instance();
        ASSERT_TRUE(controls->movementsScreen->IsActiveInHierarchy()) << "nobody can drive";
        Vec2 before = game.battle->castles[0]->GetMinMaxX();
        const bool isFree = controls->castleMovement->canMoveLeft;
        controls->MoveLeft();
        game.PlayFor(0.6);
        const float reached = game.battle->castles[0]->GetMinMaxX().x;  // out of a deep crater it may roll back
        controls->targetMoveDirection = 0;
        ASSERT_TRUE(game.PlayUntil(
            10, [&] { return (!controls->isMoving && game.IsPlayersTurn()) || game.battle->endedMatch; }));
        EXPECT_TRUE(!isFree || reached < before.x) << "the castle stays where it is";
    }

    // What waits for a tap gets it shortly before the walls.
    void SetOff(Vec2 target) {
        constexpr float near = 4;
        auto hint = PanelController::Find<SpikeTriggerShowPanel>();
        auto shot = SceneObject::Find<Projectile>();
        if (!hint || !hint->isOpen || !shot) return;
        game.PlayUntil(5, [&] { return !shot || Distance(shot->Place().Position().XY(), target) < near; });
        for (auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::TellTouch(0, phase, Vec2(Canvas::ScreenSize() / 2));
            game.PlayFor(RunningGame::step);
        }
    }

    // Whom he can see, or else anybody, until he has fallen.
    Vec2 Target() {
        auto units = UnitsController::Instance();
        const auto& enemies = units->enemyUnits;
        if (std::ranges::find(enemies, victim) == enemies.end()) {
            const auto exposed = units->GetAllExposed(PlayingSide::Enemy);
            const auto& choice = exposed.empty() ? enemies : exposed;
            victim = choice.empty() ? nullptr : choice[size_t(chance.Range(0, int(choice.size())))];
        }
        if (victim) return victim->Place().Position().XY() + Vec2(0, 0.6f);
        auto castle = game.battle->castles[1];
        Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
        return {chance.Range(x.x, x.y), chance.Range(y.x, y.y)};
    }

    Vec2 PullFor(Vec2 from, Vec2 target, const ProjectileData& data, Vec2 lengths) {
        Vec3 way = Way(from, target, data);
        float speed = way.Length() * (1 + 0.04f * clumsiness * chance.Range(-1.f, 1.f));
        float angle = 2.5f * clumsiness * chance.Range(-1.f, 1.f);
        float length = Remap(speed, data.minMaxForce.x, data.minMaxForce.y, lengths.x, lengths.y);
        return (Quaternion::AboutZ(angle) * way.Normalized()).XY() * -std::clamp(length, lengths.x + 5, lengths.y);
    }

    // The flattest arc that no wall stops, or at least no hill, or else as far as it goes. What rises instead of
    // falling takes the same arc upside down, and what does neither flies straight.
    static Vec3 Way(Vec2 from, Vec2 target, const ProjectileData& data) {
        const float gravity = -Physics::World().gravity.y * data.gravityScale, most = data.minMaxForce.y;
        if (gravity == 0) return (target - from).Normalized() * most;
        const float up = gravity > 0 ? 1 : -1;
        const Vec2 upright = from + (target - from) * Vec2(1, up);
        struct Try {
            bool high;
            LayerMask obstacles;
            float until;
        };
        const LayerMask hills = Layers::Mask({Layers::Ground}), walls = hills | Layers::Mask({Layers::EnemyCastle});
        Vec3 way;
        for (const Try& each :
             {Try{false, walls, target.x - 0.7f}, {false, hills, target.x - 3}, {true, hills, target.x - 3}})
            for (float speed : {0.75f * most, 0.9f * most, most})
                if (Ballistics::SolveArcAtFixedSpeed(from, upright, speed, each.high, way, std::abs(gravity)) &&
                    IsFree(from, way.XY() * Vec2(1, up), each.until, gravity, each.obstacles))
                    return way * Vec3(1, up, 1);
        return Vec3(most, up * most) / std::sqrt(2.f);
    }

    static bool IsFree(Vec2 from, Vec2 speed, float until, float gravity, LayerMask obstacles) {
        for (float time = 0.1f; time < 8; time += 0.03f) {
            Vec2 at = from + speed * time - Vec2(0, gravity * time * time / 2);
            if (at.x > until) return true;
            if (Physics::InCircle(at, 0.2f, obstacles)) return false;
        }
        return false;
    }

    RunningGame& game;
    RandomSource chance;
    float clumsiness;
    Ref<Agent> victim;
};
