#include "field/battlefield/particles_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// A beacon that calls a beam from the sky.
class AirLaser : public Projectile {
    bool triggeredAirLaserFollowUp = false;

    void CallBeam(Vec2 to) {
        auto strikes = PowerUpsController::instance;
        if (strikes && !std::exchange(triggeredAirLaserFollowUp, true))
            strikes->TriggerAirLaser(level, to, playingSide);
    }

    // A little further in: the beam comes over what was struck, not beside it.
    void OnTouched() override {
        const float further = rb->Velocity().Normalized().x * explosionDistance * 0.75f;
        CallBeam(Place().Position().XY() + Vec2(further, 0));
    }

    void Burst() override {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::airStrikeIndicator, Place().Position());
        Projectile::Burst();
    }

    void OnObstacleBurst(bool isGoo, Vec2 at) override {
        if (isGoo) CallBeam(at);
        Projectile::OnObstacleBurst(isGoo, at);
    }
};

}  // namespace

Ref<Projectile> AddAirLaser(Ref<SceneObject> shot) { return shot->Add<AirLaser>(); }
