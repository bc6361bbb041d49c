#pragma once
#include "engine/math/quaternion.h"
#include "engine/object/component.h"

class Agent;

// The pose of a unit that aims: the weapon turns and slides along, the body leans with it. Half a second after the
// last word it stands at ease again.
class UnitAngler : public Component {
public:
    Ref<Agent> agent;

    // Set by the template. What leans with the aim is the offset if there is one, else the holder.
    Ref<SceneObject> holder, aimOffset;
    bool driveGunVisualRotation = true;
    Vec2 minAngleGunHolderLocalPos, defaultAngleGunHolderLocalPos, maxAngleGunHolderLocalPos;
    Vec2 minMaxAimingAngle{-90, 90}, clampMinMaxAimingAngle{-90, 90};

    bool stopAngling = false;
    Ref<SceneObject> gunHolder;
    float aimingAngle = 0, recoilAngle = 0;
    float aimingAngle01 = 0;  // where the aim lies in its range

    // From the angle of a drag.
    void ShowAiming(float degree);
    // From the direction of a shot.
    void ShowAimingFromDirection(Vec2 firingDir);
    Vec2 GetGunHolderLocalPos(float share) const;

    void OnStarted() override;
    void OnFrame() override;
    // Before the hands reach for the weapon.
    static constexpr int LateFrameOrder = 1;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    bool IsEnemy() const;
    Ref<SceneObject> Pivot() const { return aimOffset ? aimOffset : holder; }
    void RestartSettling();
    Routine DelayedResetIE();

    Vec2 startingLocalPos;
    Quaternion startingLocalRot;
    Vec4 rotVel, qRef0;
    Vec2 gunHolderLocalPosRefVel;
    RoutineHandle delayedResetCoroutine;
};
