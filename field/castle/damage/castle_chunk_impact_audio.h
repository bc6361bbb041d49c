#pragma once
#include "engine/physics/collider.h"

// Lets a loose piece of a castle be heard when it hits something hard.
class CastleChunkImpactAudio : public Component {
public:
    float minSpeed = 2.5f, minInterval = 0.12f;

    void OnWoken() override;

private:
    void Hit(const Collider::Contact& contact);

    double nextTime = 0;
};
