#pragma once
#include "engine/math/curve.h"
#include "field/castle/drive/wheel_effects.h"

// A leg of a castle that walks. Its foot stands still in the world until CastleMovement sends it on a step; LegLimb
// draws the limb that follows it.
class CastleSpiderWheel : public Component {
public:
    // Set by the scene.
    Ref<SceneObject> bendGoalTrans;  // the knee bends to this side
    Ref<SceneObject> targetMove;     // the foot
    Curve curve;                     // how the foot is lifted on its way
    float height = 0.7f;
    Emitters damageFireParticle, damageParticle;

    int index = 0;
    Vec3 targetPos;  // the foothold

    // The direction is that of the knee, -1 or 1.
    void Init(int direction, int _index);
    void MoveTargetPos(Vec3 _targetPos);
    void DamageWheel(float factor);
    void TriggerDamageFireParticle(bool trigger) { Trigger(damageFireParticle, trigger); }

    void OnWoken() override;
    void OnDestroyed() override;

private:
    Routine Step(Vec3 from, Vec3 to);

    RoutineHandle step;
};

// Draws a leg of two bones from its own place to a foot. The pictures of the bones point to the right.
class LegLimb : public Component {
public:
    Ref<SceneObject> upper, lower, knee;
    Ref<SceneObject> foot, bendGoal;
    float upperLength = 1.6f, lowerLength = 1.6f;

    void OnLateFrame() override;
};
