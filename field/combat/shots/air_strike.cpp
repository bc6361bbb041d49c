#include "field/battlefield/particles_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// A flare that calls seven bombs down on the place it touches.
class AirStrike : public Projectile {
    void OnTouched() override {
        if (auto strikes = PowerUpsController::instance)
            strikes->TriggerAirStrikeFromUnit(level, Place().Position().XY(), playingSide);
    }

    void Burst() override {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::airStrikeIndicator, Place().Position());
        Projectile::Burst();
    }
};

}  // namespace

Ref<Projectile> AddAirStrike(Ref<SceneObject> shot) { return shot->Add<AirStrike>(); }
