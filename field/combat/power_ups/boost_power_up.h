#pragma once
#include <vector>

#include "engine/object/component.h"
#include "field/combat/power_ups/power_up_types.h"

class ParticleSystem;

// A crate between the castles. Whoever hits it wins what is inside.
class BoostPowerUp : public Component {
public:
    // Set in the template.
    Boosts boostType = Boosts::damageUp;
    Ref<SceneObject> holder;                            // the closed crate
    std::vector<Ref<SceneObject>> explosions;           // its pieces, with bodies of their own
    std::vector<Ref<SceneObject>> explosionDirections;  // where each flies to
    float explosionForce = 4;
    Ref<ParticleSystem> glowParticle;
    Ref<SceneObject> icon, optionalText;

    // Bursts, once.
    void DetectHit();

private:
    void ThrowPieces();
    void DestroyAll();
};
