#pragma once
#include "engine/base/enum_names.h"

// The effects that anybody may play at a place in the world. Saved templates know them by number.
enum class ParticleEnums {
    forceExplosion = 0,
    healUp,
    damageExplosion,
    stoneHit,
    explosion1,
    explosion2,
    explosion3,
    explosion4,
    buildDust,
    spawnUnitParticle,
    poisonTakeDamageParticle,
    bomberExplosion,
    wreckerExplosion,
    smallImpactExplosion,
    electricExplosion,
    pinkExplosion,
    blueExplosion,
    metalExplosion,
    airStrikeIndicator,
    terrainDestroyExplosion,
    legHit,
    lightningStrike,
    healEffect,
    meteorExplosion,
    confuserExplosion,
    adrenalinEffect,
    magicPinkExplosion,
    magicBuffPurple,
    splashGooEffect,
    poisonIvyExplosion = 30,
    laserDroneExplosion,
    laserHelperExplosion,
    fireworks1,
    fireworks2,
    fireworks3,
    fireworks4,
    fireworks5,
    fireworks6,
    fireworks7,
    fireworks8,
    fireworks9,
    fireworks10,
    crateDestroyParticle,
    magicGreenExplosion,
    magicRedExplosion,
    multGateDestroy,
    dustCloudPoof,
    soulDeathEffect,
    none = 1000,  // no effect
    buildDust2 = 49,
};
constexpr ParticleEnums LastNamed(ParticleEnums) { return ParticleEnums::buildDust2; }

inline std::string_view NameOf(ParticleEnums type) {
    return type == ParticleEnums::none ? "none" : NameOf<ParticleEnums>(type);
}
