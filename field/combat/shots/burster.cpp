#include "engine/draw/renderers.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/tap_projectile.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"

namespace {

// A firework that flies through everything until a tap lets it burst.
class Burster : public TapProjectile {
    Ref<SpriteRenderer> picture;
    bool bursterTriggered = false, bursterMidpointSortingSet = false, bursterEnemyDetonationPlanned = false;
    Vec2 bursterEnemyDetonationPosition;

    void Dress(Ref<SpriteRenderer> firework) override { picture = firework; }
    bool WaitsForTap() const override { return !bursterTriggered; }
    bool PassesCastles() const override { return true; }

    bool Fly() override {
        if (bursterTriggered) return true;
        ComeToTheFront();
        if (!IsTimeToBurst()) return true;
        bursterTriggered = true;
        hits = Physics::AllInCircle(ProbePoint(), explosionDistance, castleMask);
        TriggerHit();
        return false;
    }

    void ComeToTheFront() {
        constexpr int inFrontOfAll = 55;
        auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
        if (bursterMidpointSortingSet || !player || !enemy ||
            !HasPassed((player->GetMinMaxX().y + enemy->GetMinMaxX().x) / 2))
            return;
        bursterMidpointSortingSet = true;
        picture->order = inFrontOfAll;
    }

    bool IsTimeToBurst() {
        if (playingSide == PlayingSide::Player) return IsTapped();
        if (!std::exchange(bursterEnemyDetonationPlanned, true)) bursterEnemyDetonationPosition = PlanDetonation();
        const Vec2 velocity = rb->Velocity(), way = bursterEnemyDetonationPosition - Place().Position().XY();
        const float step = std::max(velocity.Length() * Time::Delta(), 0.25f);
        return way.Length() <= step || (velocity.LengthSquared() > 0.0001f && Dot(way, velocity) <= 0);
    }

    // A bot lets it burst beside a unit that it will pass, else somewhere in the castle, else late on its way.
    Vec2 PlanDetonation() const {
        constexpr int steps = 90, firstInCastle = 11;
        constexpr float seconds = 0.08f, lateInFlight = 0.35f;
        auto castle = Blasts::CastleOf(PlayingSide::Player);
        const Vec2 inX = castle ? castle->GetMinMaxX() : Vec2(1, -1), inY = castle ? castle->GetMinMaxY() : Vec2(1, -1);

        std::vector<Vec2> way, inCastle;
        Vec2 at = Place().Position().XY(), velocity = rb->Velocity();
        const Vec2 gravity = Physics::World().gravity * rb->GravityScale();
        for (int i = 0; i < steps; ++i) {
            at += velocity * seconds;
            velocity += gravity * seconds;
            if (ReachesUnit(at)) return at;
            way.push_back(at);
            if (i >= firstInCastle && at.x >= inX.x && at.x <= inX.y && at.y >= inY.x && at.y <= inY.y)
                inCastle.push_back(at);
        }
        if (inCastle.empty()) inCastle.assign(way.begin() + RoundToInt(lateInFlight * steps), way.end());
        return GetRandom(inCastle);
    }

    bool ReachesUnit(Vec2 at) const {
        auto units = UnitsController::Instance();
        return units && std::ranges::any_of(units->playerUnits, [&](const Ref<Agent>& unit) {
                   return unit && unit->agentHealth && !unit->agentHealth->dead &&
                          Distance(at, unit->Place().Position().XY() + Vec2(0, Blasts::aboveFeet)) <= explosionDistance;
               });
    }
};

}  // namespace

Ref<Projectile> AddBurster(Ref<SceneObject> shot) { return shot->Add<Burster>(); }
