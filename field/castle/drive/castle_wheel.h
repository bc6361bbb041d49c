#pragma once
#include "engine/draw/renderers.h"
#include "field/castle/drive/wheel_effects.h"

// One of the two big wheels of a castle: gears that turn against each other, in a running tread.
//
// Directions are positive to the left, as a wheel turns.
class CastleWheel : public Component {
public:
    // Set by the scene.
    float speed = 1;
    float rotateFactor = 90;         // degrees a second
    float tracksSpeed = 0.5f;        // of the tread
    Ref<LineRenderer> lineRenderer;  // the tread
    std::vector<Ref<SceneObject>> gears, gears2;
    Emitters dustParticle, damageParticle, fireParticle;
    float dustRate = 14;  // at full speed; a wheel that stands raises none

    float tracksFactor = 0;         // how far the tread has run
    std::vector<float> randOffset;  // lets each emitter smoke at a rate of its own

    void InitUpdate(float direction);
    void TriggerParticle(bool trigger) { Trigger(dustParticle, trigger); }
    void TriggerFireParticle(bool trigger) { Trigger(fireParticle, trigger); }
    void DamageWheel(float factor);

    void OnWoken() override;
};
