#include "field/castle/drive/castle_wheel.h"

#include <cmath>

#include "engine/math/random.h"

static const ShaderProperty TreadWay("_Speed");

void CastleWheel::OnWoken() {
    tracksFactor = 0;
    if (lineRenderer) lineRenderer->Overrides().SetFloat(TreadWay, 0);
    randOffset.clear();
    for (size_t i = 0; i < damageParticle.size(); ++i) randOffset.push_back(Random::ForTheEye().Value());
    DamageWheel(0);
    TriggerFireParticle(false);
    TriggerParticle(false);
}

void CastleWheel::InitUpdate(float direction) {
    tracksFactor += speed * direction * Time::Delta() * tracksSpeed;
    if (lineRenderer) lineRenderer->Overrides().SetFloat(TreadWay, tracksFactor);
    SetRate(dustParticle, dustRate * std::abs(direction));
    float turn = speed * rotateFactor * direction * Time::Delta();
    for (const auto& gear : gears) gear->transform.SetLocalAngle(gear->transform.LocalAngle() + turn);
    for (const auto& gear : gears2) gear->transform.SetLocalAngle(gear->transform.LocalAngle() - turn);
}

void CastleWheel::DamageWheel(float factor) {
    for (size_t i = 0; i < damageParticle.size(); ++i)
        damageParticle[i]->emitter.rate = factor * SmokeAtFullDamage + (factor != 0 ? randOffset[i] : 0);
    if (factor >= 1) TriggerFireParticle(true);
}
