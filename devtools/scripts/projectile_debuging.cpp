#include "devtools/scripts/projectile_debuging.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "field/bots/ballistics.h"

void ProjectileDebuging::Launch() {
    if (!projectilePrefab || !target)
        return Log::Warning("[ProjectileDebuging] Both the projectile and the target must be assigned.");
    const auto shot = Instantiate(projectilePrefab, Place().Position());
    const auto body = shot->Get<RigidBody>();
    if (!body) return Log::Error("[ProjectileDebuging] The projectile needs a 2D rigid body.");
    const float gravity = std::abs(Physics::World().gravity.y) * body->GravityScale();
    Vec2 low, high;
    if (Ballistics::TryGetLaunchDirections(shot->transform.Position().XY(), target->transform.Position().XY(),
                                           muzzleSpeed, gravity, low, high))
        body->SetVelocity((useHighArc ? high : low) * muzzleSpeed);
    else
        Log::Warning("Target is out of range at this speed.");
}

void ProjectileDebuging::LaunchLow() {
    useHighArc = false;
    Launch();
}

void ProjectileDebuging::LaunchHigh() {
    useHighArc = true;
    Launch();
}
