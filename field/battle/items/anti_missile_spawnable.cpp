#include "field/battle/items/anti_missile_spawnable.h"

#include <cmath>

#include "engine/math/direction.h"
#include "engine/math/numbers.h"
#include "field/battle/items/helper_anti_missile.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/laser_shooter_projectile.h"

void AntiMissileSpawnable::Init(Ref<SceneObject> _target, Ref<HelperAntiMissile> launcher, float delay) {
    target = _target;
    helperAntiMissile = launcher;
    startDelay = delay;
    CalculateMidpointAndDistance();
    After(startDelay, [this] { isWaitingForRange = true; });
}

void AntiMissileSpawnable::CalculateMidpointAndDistance() {
    auto left = Blasts::CastleOf(PlayingSide::Player), right = Blasts::CastleOf(PlayingSide::Enemy);
    if (!left || !right) return;
    const float from = left->GetMinMaxX().y, to = right->GetMinMaxX().x;
    _midpointX = (from + to) / 2;
    _maxDistanceFromMidpoint = (to - from) / 2;
}

bool AntiMissileSpawnable::IsTargetInRange() const {
    return !target || std::abs(target->transform.Position().x - _midpointX) <= _maxDistanceFromMidpoint;
}

void AntiMissileSpawnable::OnLateFrame() {
    if (!isFired) {
        if (!isWaitingForRange || !IsTargetInRange()) return;
        isFired = true;
        isWaitingForRange = false;
        _life = 0;
        return;
    }
    _life += Time::Delta();
    if (_life >= maxLifetime || !target || HasMetTarget()) return Explode();
    Home(lastWay);
}

// Both come far between two frames: what counts is how near they were to each other on the way.
bool AntiMissileSpawnable::HasMetTarget() {
    const Vec2 way = target->transform.Position().XY() - Place().Position().XY();
    const Vec2 before = std::exchange(lastTarget, target) == target ? lastWay : way;
    lastWay = way;
    const Vec2 change = way - before;
    const float share = Clamp01(-Dot(before, change) / std::max(change.LengthSquared(), 1e-6f));
    return (before + change * share).Length() <= hitRadius;
}

void AntiMissileSpawnable::Home(Vec2 way) {
    const float desired = AngleOf(way), current = Place().Angle();
    Place().SetAngle(current + MoveTowards(0, DeltaAngle(current, desired), turnRateDegPerSec * Time::Delta()));
    Place().SetPosition(Place().Position() + Place().Right() * (speed * Time::Delta()));
}

void AntiMissileSpawnable::Explode() {
    if (target) {
        if (auto shot = target->Get<Projectile>()) shot->OnProjectileHit(false, false);
        if (auto drone = target ? target->Get<LaserShooterProjectile>() : nullptr) drone->EndShot();
    }
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(explosionType, Place().Position() + explosionOffset);
    if (helperAntiMissile) helperAntiMissile->RemoveMissile(this);
    Destroy(Ref<SceneObject>(Object()));
}
