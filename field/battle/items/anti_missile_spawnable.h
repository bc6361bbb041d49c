#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "player/catalogue/particle_enums.h"

class HelperAntiMissile;

// An interceptor: it waits until its target is between the castles, flies after it and bursts with it.
class AntiMissileSpawnable : public Component {
public:
    // Set in the template.
    float speed = 10, turnRateDegPerSec = 720, hitRadius = 0.35f, maxLifetime = 8;
    Vec2 explosionOffset;
    ParticleEnums explosionType = ParticleEnums::smallImpactExplosion;

    Ref<HelperAntiMissile> helperAntiMissile;
    float startDelay = 0;
    bool isFired = false, isWaitingForRange = false;
    Ref<SceneObject> target;
    float _midpointX = 0, _maxDistanceFromMidpoint = 0;
    float _life = 0;

    void Init(Ref<SceneObject> _target, Ref<HelperAntiMissile> launcher, float delay);
    bool IsTargetInRange() const;
    void CalculateMidpointAndDistance();
    void Explode();

    void OnLateFrame() override;

private:
    bool HasMetTarget();
    void Home(Vec2 way);

    // To the target, as it was in the frame before.
    Ref<SceneObject> lastTarget;
    Vec2 lastWay;
};
