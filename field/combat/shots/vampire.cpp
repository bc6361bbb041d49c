#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// Its shot heals the friends of who fired it, and the camera stays to see that.
class VampireVolley : public Volley {
    using Volley::Volley;

    float OnFired() override {
        auto battle = BattleController::Instance();
        auto units = UnitsController::Instance();
        return battle && units && units->VampireHealUnits(battle->CurrentSide()) ? 0.35f : Volley::OnFired();
    }
};

}  // namespace

std::unique_ptr<Volley> FireVampire(Shot shot) { return std::make_unique<VampireVolley>(std::move(shot)); }
