#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"

namespace {

// The unit breathes fire itself. What a portal sends back without a unit is a flame like any ball.
class FlameVolley : public Volley {
    using Volley::Volley;

    Routine Fire() override {
        if (!shot.agent) co_return co_await Volley::Fire();
        const bool isBoosted = shot.boost == BoostEffect::ADRENALIN;
        shot.agent->ShootFlamethrower(shot.direction, shot.data, isBoosted ? shot.boost : BoostEffect::NONE,
                                      isBoosted ? shot.agent->adrenalinBuffLevel : 0);
        PanBack();
    }
};

}  // namespace

std::unique_ptr<Volley> FirePyro(Shot shot) { return std::make_unique<FlameVolley>(std::move(shot)); }
