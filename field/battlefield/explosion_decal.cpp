/*
 * Picks a random sprite on waking; an empty list changes nothing.
 */
#include "field/battlefield/explosion_decal.h"

#include "engine/math/random.h"

void ExplosionDecal::OnWoken() {
    if (!explosionDecals.empty()) sr->SetSprite(GetRandom(explosionDecals, Random::ForTheEye()));
}
