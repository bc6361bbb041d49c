#include "field/battlefield/explosion_decal.h"

#include "engine/math/random.h"

void ExplosionDecal::OnWoken() {
    if (!explosionDecals.empty())
        sr->SetSprite(explosionDecals[size_t(Random::ForTheEye().Range(0, int(explosionDecals.size())))]);
}
