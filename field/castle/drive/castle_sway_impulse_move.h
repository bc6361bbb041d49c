#pragma once
#include "engine/object/scene_object.h"

class CastleManager;
class CastleMovement;

// Shoves a castle a few steps along the ground when it is hit or when it fires, as far as its player could drive it.
class CastleSwayImpulseMove : public Component {
public:
    bool enableImpulseMove = true;
    bool ignoreIfAlreadyMoving = true;
    float impulseDuration = 0.12f, impulseCooldown = 0.1f;
    float baseMoveFactor = 0.15f, strengthToMoveFactor = 0.02f;  // shares of full speed
    Ref<CastleMovement> castleMovement;
    Ref<CastleManager> castleManager;

    void TryImpulseMove(Vec2 direction, float swayStrength);
    bool CanImpulseInDirection(float moveFactor) const;

    void OnWoken() override { FindRig(); }

private:
    void FindRig();
    Routine Shove(float moveFactor);

    double lastImpulseTime = -999;
    RoutineHandle impulseCoroutine;
};
