#include "field/combat/shots/mage_orb_projectile.h"

#include "field/combat/blasts.h"
#include "field/combat/shots/beam_strike.h"
#include "field/combat/shots_in_air.h"
#include "player/catalogue/projectile_data.h"
#include "player/catalogue/units_holder.h"

void MageOrbProjectile::Init(std::shared_ptr<ProjectileData> data, int _level, PlayingSide side) {
    auto units = UnitsHolder::Instance();
    projectileData = std::move(data);
    level = _level;
    playingSide = side;
    Blasts::Preload(*projectileData);
    castleMask = Blasts::TargetsOf(side);
    damageProjectile = projectileData->damage * (1 + (units ? units->damageIncreasePerLevel : 0) * float(level));
    explosionDistance = UnitsHolder::GetExplosionDistanceByLevel(projectileData->explosionRadius, level) *
                        Blasts::ClassicBotFactor(side);
    checkerDistance = projectileData->checkerDistance;
    inited = true;
}

void MageOrbProjectile::Explode() {
    if (!inited) return;
    BeamStrike{BeamStrike::Kind::MageOrb, Object(), projectileData, playingSide, castleMask, explosionDistance,
               damageProjectile,          {}}
        .At(Place().Position().XY());
    LeaveBattle();
}

void MageOrbProjectile::LeaveBattle() {
    if (std::exchange(inited, false)) ShotsInAir::End(Object());
}

void MageOrbProjectile::OnDestroyed() { LeaveBattle(); }
