#pragma once
#include <vector>

#include "engine/object/scene_object.h"

class ParticleSystem;

// The hammer hits: chips fly, and one hears it while the castle is being looked at.
class EngineerAnimEvents : public Component {
public:
    std::vector<Ref<ParticleSystem>> hitParticle;

    void PlayHitParticle();
};
