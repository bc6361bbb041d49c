#pragma once
#include "field/castle/drive/wheel_effects.h"

// One of the two jets that a castle can hover on. Its flame grows with the speed.
class CastleHoverWheel : public Component {
public:
    // Set by the scene.
    Emitters fireParticle;  // the jet itself
    Emitters damageFireParticle, damageParticle;

    void SetIntensity(float intensity) { SetRate(fireParticle, 2 + 8 * intensity); }
    void DamageWheel(float factor) {
        SetRate(damageParticle, factor * SmokeAtFullDamage);
        if (factor >= 1) TriggerDamageFireParticle(true);
    }
    void TriggerDamageFireParticle(bool trigger) { Trigger(damageFireParticle, trigger); }

    void OnWoken() override {
        SetIntensity(0);
        DamageWheel(0);
        Trigger(fireParticle, true);
        TriggerDamageFireParticle(false);
    }
};
