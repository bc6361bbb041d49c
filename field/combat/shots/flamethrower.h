#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/object/component.h"
#include "field/combat/boost_effect.h"
#include "field/combat/shots_in_air.h"
#include "player/catalogue/projectile_data.h"

// What a unit breathes fire with.
class Flamethrower : public Component {
public:
    // Set in the template.
    Vec2 angleOffset{-4, 4};         // degrees by which a flame may stray
    Ref<SceneObject> flameParticle;  // at the muzzle

    Vec2 direction;
    PlayingSide playingSide = PlayingSide::Player;
    std::shared_ptr<ProjectileData> projectileData;
    int level = 0;
    BoostEffect boost = BoostEffect::NONE;
    int boostLevel = 0;

    void StartFlamethrower(Vec2 direction, PlayingSide playingSide, std::shared_ptr<ProjectileData> projectileData,
                           int level, BoostEffect boost, int boostLevel);

private:
    Routine Stream();
    void ReleaseFlame(const Ref<SceneObject>& flame, ShotsInAir::Ticket& ticket);
};
