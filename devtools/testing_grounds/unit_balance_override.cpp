#include "devtools/testing_grounds/unit_balance_override.h"

#include "player/catalogue/projectile_data.h"
#include "player/catalogue/unit_data.h"

UnitBalanceOverride UnitBalanceOverride::FromUnitData(const UnitData& unitData) {
    UnitBalanceOverride numbers;
    numbers.health = unitData.health;
    if (!unitData.projectileData) return numbers;
    const ProjectileData& shot = *unitData.projectileData;
    numbers.projectileAmount = shot.amount;
    numbers.projectileDamage = shot.damage;
    numbers.explosionRadius = shot.explosionRadius;
    numbers.projectileForceMin = shot.minMaxForce.x;
    numbers.projectileForceMax = shot.minMaxForce.y;
    numbers.projectileGravityScale = shot.gravityScale;
    numbers.projectileAngleRandomnessMin = shot.minMaxAngleRandomness.x;
    numbers.projectileAngleRandomnessMax = shot.minMaxAngleRandomness.y;
    numbers.projectileMass = shot.mass;
    numbers.projectileTimeBetweenSpawn = shot.timeBetweenSpawn;
    return numbers;
}

void UnitBalanceOverride::ApplyToUnitData(UnitData& unitData) const {
    unitData.health = health;
    if (!unitData.projectileData) return;
    ProjectileData& shot = *unitData.projectileData;
    shot.amount = projectileAmount;
    shot.damage = projectileDamage;
    shot.explosionRadius = explosionRadius;
    shot.minMaxForce = {projectileForceMin, projectileForceMax};
    shot.gravityScale = projectileGravityScale;
    shot.minMaxAngleRandomness = {projectileAngleRandomnessMin, projectileAngleRandomnessMax};
    shot.mass = projectileMass;
    shot.timeBetweenSpawn = projectileTimeBetweenSpawn;
}
