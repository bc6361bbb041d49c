#include "field/castle/drive/castle_sway.h"

#include <algorithm>
#include <cmath>

#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_sway_impulse_move.h"

using FeelImpact = FeelController::FeelImpact;

namespace {

constexpr float MaxAngularVelocity = 60;
constexpr Vec2 NoDirection{-1, 0};  // what a blow without any counts as

float DamageOf(FeelImpact impact) {
    if (impact == FeelImpact::Big) return 0.15f;
    return impact == FeelImpact::Medium ? 0.08f : 0.03f;
}

Vec2 DirectionOf(Vec2 way) { return way.LengthSquared() < 1e-4f ? NoDirection : way.Normalized(); }

Vec2 Shortened(Vec2 way, float longest) {
    float length = way.Length();
    return length > longest ? way * (longest / length) : way;
}

}  // namespace

void CastleSway::OnWoken() {
    if (!target) target = Object();
    restLocalPos = target->transform.LocalPosition();
    impulseMove = Get<CastleSwayImpulseMove>();
    // The castle hangs below what sways; in a scene made by hand it may also be above.
    castleManager = GetInChildren<CastleManager>();
    if (!castleManager) castleManager = GetInParents<CastleManager>();
    if (castleManager) owningSide = castleManager->playingSide;
    if (owningSide != PlayingSide::Player) return;
    CastleMoveControls::OnCastleMoveStartedVisual.Add(this, &CastleSway::HandleCastleMoveStartedVisual);
    CastleMoveControls::OnCastleMoveTickVisual.Add(this, &CastleSway::HandleCastleMoveTickVisual);
}

void CastleSway::TriggerSway(Vec2 direction, float strength) {
    if (swayCooldown > 0 && Time::Now() - lastSwayTime < double(swayCooldown)) return;
    lastSwayTime = Time::Now();
    strength = std::min(strength, maxImpulseStrength);
    // A push to the right turns the castle clockwise.
    float turn = direction.x > 0.001f ? -strength : strength;
    angularVelocity = std::clamp(angularVelocity + turn, -MaxAngularVelocity, MaxAngularVelocity);
    if (enablePositionSway) positionVelocity += DirectionOf(direction) * (strength * positionStrength);
}

void CastleSway::OnLateFrame() {
    float delta = Time::Delta();
    if (delta <= 0 || !target) return;
    angularVelocity += delta * (-stiffness * angle - damping * angularVelocity);
    angle = std::clamp(angle + delta * angularVelocity, -maxAngle, maxAngle);
    target->transform.SetLocalAngle(angle);
    if (!enablePositionSway) return;
    positionVelocity += (positionOffset * -positionStiffness - positionVelocity * positionDamping) * delta;
    positionOffset = Shortened(positionOffset + positionVelocity * delta, maxPositionOffset);
    target->transform.SetLocalPosition(restLocalPos + positionOffset);
}

Vec2 CastleSway::AwayFrom(Vec3 worldPosition) const {
    return DirectionOf((target->transform.Position() - worldPosition).XY());
}

float CastleSway::StrengthOf(float damage01) const {
    return std::min(hitBaseStrength + damage01 * hitStrengthPerDamage01, maxImpulseStrength);
}

void CastleSway::Shove(Vec2 direction, float strength) {
    TriggerSway(direction, strength);
    if (impulseMove) impulseMove->TryImpulseMove(direction, strength);
}

void CastleSway::SimulateExplosionAt(Vec3 worldPosition, float damageAmount01) {
    TriggerSway(AwayFrom(worldPosition), StrengthOf(std::clamp(damageAmount01, -1.f, 1.f)));
}

void CastleSway::SimulateImpactAt(Vec3 worldPosition, FeelImpact impact, float damageAmount01) {
    bool isUsual = std::abs(damageAmount01 - OfImpact) < 1e-6f;
    SimulateExplosionAt(worldPosition, isUsual ? DamageOf(impact) : damageAmount01);
}

void CastleSway::SimulateImpactAt(Vec3 worldPosition, FeelImpact impact, Vec2 projectileVelocity) {
    bool isFlying = projectileVelocity.LengthSquared() > 0.01f;
    Shove(isFlying ? projectileVelocity.Normalized() : AwayFrom(worldPosition), StrengthOf(DamageOf(impact)));
}

void CastleSway::SimulateRecoil(Vec2 shootDirection) { Shove(DirectionOf(-shootDirection), recoilStrength); }

void CastleSway::HandleCastleMoveStartedVisual(PlayingSide side, float directionFactor) {
    if (enableMoveSway && side == owningSide) TriggerSway({directionFactor, 0}, moveStartStrength);
}

void CastleSway::HandleCastleMoveTickVisual(PlayingSide side, float directionFactor) {
    if (enableMoveSway && side == owningSide) TriggerSway({directionFactor, 0}, moveTickStrength);
}
