#include "field/combat/shots/direct_laser_shot_projectile.h"
#include "field/combat/shots/kinds.h"

namespace {

// Light needs no gun barrel, and no force.
class LaserVolley : public Volley {
    using Volley::Volley;

    Routine Fire() override {
        auto laser = shot.Copy()->Get<DirectLaserShotProjectile>();
        laser->Init(shot);
        ticket.Launch(laser->targetHolder);
        PanBack();
        co_return;
    }
};

}  // namespace

std::unique_ptr<Volley> FireDirectLaser(Shot shot) { return std::make_unique<LaserVolley>(std::move(shot)); }
