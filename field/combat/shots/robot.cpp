#include "field/battle/roster/units_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"

namespace {

// A fist that flies at the nearest unit that no wall hides.
class Robot : public Projectile {
    bool Fly() override {
        constexpr float chest = 0.5f;
        auto target = Nearest();
        if (!target) return true;
        const Vec2 way = target->Place().Position().XY() + Vec2(0, chest) - Place().Position().XY();
        rb->SetVelocity(way.Normalized() * projectileData->minMaxForce.x);
        return true;
    }

    Ref<Agent> Nearest() const {
        constexpr float sight = 8;
        auto units = UnitsController::Instance();
        if (!units) return nullptr;
        Ref<Agent> target;
        float nearest = sight;
        for (const auto& unit : units->GetAllExposed(OpponentOf(playingSide))) {
            if (!unit) continue;
            const float distance = Distance(unit->Place().Position(), Place().Position());
            if (distance > nearest) continue;
            nearest = distance;
            target = unit;
        }
        return target;
    }
};

}  // namespace

Ref<Projectile> AddRobot(Ref<SceneObject> shot) { return shot->Add<Robot>(); }
