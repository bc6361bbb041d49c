#pragma once
#include "core/global_events.h"
#include "engine/draw/renderers.h"
#include "engine/math/vector.h"
#include "engine/motion/sequence.h"
#include "engine/object/component.h"

class Agent;

// Drifts over the other castle, strikes one unit that stands in the open, and is gone.
class StormCloudSpawnable : public Component {
public:
    // Set in the template.
    float travelDuration = 0;  // 0: as long as it takes at its speed
    float travelSpeed = 6;
    Ease travelEase = Ease::OutSine;
    float arrivalScaleMultiplier = 1.25f, scaleUpDuration = 0.25f;
    Ease scaleEase = Ease::OutBack;
    std::vector<Ref<LineRenderer>> lightning;  // its light, and its core

    PlayingSide playingSide = PlayingSide::None;
    float _damage = 1;
    int level = 1;
    Vec3 targetPosition;
    Tween _moveSeq;
    Vec3 _baseScale{1, 1, 1};

    void Init(PlayingSide _playingSide, int _level);
    void SetTargetAndTravel(Vec3 target);
    void TryStartTravel(bool forceRestart);
    Ref<Agent> GetRandomExposedEnemy() const;
    void SafeDamage(Ref<Agent> target, float amount);

    void OnDisabled() override;

private:
    Routine DelaySetDamage();
    Routine DamageThenScaleIE();
    Routine DamageUnitsIE();
    Routine Flash(Vec2 to);
};
