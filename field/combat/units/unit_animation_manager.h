#pragma once
#include <vector>

#include "engine/object/component.h"

class Animator;
class ParticleSystem;
class UnitArmIK;

// Tells a unit's figure what to play, and whether its hands hold the gun meanwhile.
class UnitAnimationManager : public Component {
public:
    // The states that the animator knows, beside the cheers 0 to 3.
    enum State { Training = 10, InAir = 11, Idle = 20, MVPCheer = 50 };

    Ref<Animator> animator;
    bool isInited = false;
    Ref<SceneObject> jumpRope;  // swings while it is active
    Ref<UnitArmIK> unitArmIK;
    Ref<SceneObject> gun;
    std::vector<Ref<ParticleSystem>> listOfSweatPS;

    void Init();
    void StartIdle();
    void OnSelect();
    void StartCheer();
    void StartMVPCheer();
    void OnShoot();
    void DisableAnimator();
    void StartTraining();
    void StopTraining();
    void StartInAirAnimation();

private:
    void ChangeState(int state);
    void HoldGun(bool hold);
};
