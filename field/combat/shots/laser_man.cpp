#include "field/combat/shots/kinds.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/units/agent.h"

namespace {

// Throws a drone, and tells it where a bot wants it to fire.
class DroneVolley : public Volley {
    using Volley::Volley;

    Routine Fire() override {
        auto drone = shot.Copy()->Get<LaserShooterProjectile>();
        drone->Init(shot.Strayed(), shot.force, shot.data, shot.level);
        if (shot.target) drone->SetBotTargetX(shot.target->x);
        if (shot.boost == BoostEffect::ADRENALIN && shot.agent)
            drone->SetAdrenalinEffect(shot.agent->adrenalinBuffLevel);
        ticket.Launch(drone->Object());
        PanBack();
        co_return;
    }
};

}  // namespace

std::unique_ptr<Volley> FireLaserMan(Shot shot) { return std::make_unique<DroneVolley>(std::move(shot)); }
