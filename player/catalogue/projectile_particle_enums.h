#pragma once
#include "engine/base/enum_names.h"

// What is seen where a projectile hits.
enum class ProjectileParticleEnums {
    medimumExplosionOrange = 0,
    whiteExplosion,
    bigExplosion,
    damageExplosion,
    electricExplosion,
    hitNormalExplosion,
    smallWhiteExplosion,
    smallFireExplosion,
    poisonExpolosion,
    smallPurpleExplosion,
    mediumYellowExplosion,
    mediumTurquoiseExplosion,
    bigYellowExplosion,
    darkOrangeExplosion,
    rockExplosion,
    bloodExplosion,
    purpleMediumExplosion,
    cyberExplosion,
    smallBlueExplosion,
    poisonIvyExplosion,
    hitCrowExplosion,
    hitBugExplosion,
    laserExplosion,
    mediumFireExplosion,
    terrainExplosion,
    smallRedExplosion,
    frostExplosion,
    hitMusic,
    joker,
    pirate,
    holyBomb,
    small_golden_explosion,
    pink_electric_explosion,
};
constexpr ProjectileParticleEnums LastNamed(ProjectileParticleEnums) {
    return ProjectileParticleEnums::pink_electric_explosion;
}
