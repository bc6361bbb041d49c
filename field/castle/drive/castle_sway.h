#pragma once
#include "core/global_events.h"
#include "engine/object/scene_object.h"
#include "ui/feel_controller.h"

class CastleManager;
class CastleSwayImpulseMove;

// Rocks a castle on two damped springs, one for its tilt and one for its place, when it is hit, when one of its units
// fires, and when the player drives it. It is only for the eye, but a hit or a shot also shoves the castle a little
// through CastleSwayImpulseMove.
class CastleSway : public Component {
public:
    Ref<SceneObject> target;  // what is rocked; none: its own object
    Vec2 testDirection{-1, 0};
    float testStrength = 6;

    float stiffness = 85, damping = 12;
    float maxAngle = 10;
    bool enablePositionSway = true;
    float positionStiffness = 120, positionDamping = 18;
    float positionStrength = 0.02f, maxPositionOffset = 0.12f;
    float hitBaseStrength = 6, hitStrengthPerDamage01 = 80;
    float maxImpulseStrength = 25;
    float swayCooldown = 0.1f;
    float recoilStrength = 6;
    bool enableMoveSway = true;
    float moveStartStrength = 4, moveTickStrength = 1.5f;

    PlayingSide owningSide = PlayingSide::Player;
    float angle = 0, angularVelocity = 0;
    Vec2 positionOffset, positionVelocity;

    // All others end here.
    void TriggerSway(Vec2 direction, float strength);

    void SimulateExplosionAt(Vec3 worldPosition, float damageAmount01);
    // The damage runs from 0 to 1; OfImpact stands for what such an impact usually does.
    void SimulateImpactAt(Vec3 worldPosition, FeelController::FeelImpact impact, float damageAmount01);
    static constexpr float OfImpact = -1;
    // By something that flies.
    void SimulateImpactAt(Vec3 worldPosition, FeelController::FeelImpact impact, Vec2 projectileVelocity);
    void SimulateRecoil(Vec2 shootDirection);

    void HandleCastleMoveStartedVisual(PlayingSide side, float directionFactor);
    void HandleCastleMoveTickVisual(PlayingSide side, float directionFactor);

    void TestSway() { TriggerSway(testDirection, testStrength); }
    void TestSwayMaxStrength() { TriggerSway(testDirection, maxImpulseStrength); }

    void OnWoken() override;
    void OnLateFrame() override;

private:
    Vec2 AwayFrom(Vec3 worldPosition) const;
    float StrengthOf(float damage01) const;
    void Shove(Vec2 direction, float strength);

    Ref<CastleManager> castleManager;
    Ref<CastleSwayImpulseMove> impulseMove;
    Vec3 restLocalPos;
    double lastSwayTime = -999;
};
