#pragma once

struct UnitData;

// Other numbers for one unit, to be tried on the testing grounds.
struct UnitBalanceOverride {
    float health = 0;
    int projectileAmount = 0;
    float projectileDamage = 0, explosionRadius = 0;
    float projectileForceMin = 0, projectileForceMax = 0;
    float projectileGravityScale = 0;
    float projectileAngleRandomnessMin = 0, projectileAngleRandomnessMax = 0;
    float projectileMass = 0;
    float projectileTimeBetweenSpawn = 0;

    static UnitBalanceOverride FromUnitData(const UnitData& unitData);
    // Changes the records it is given: copy them first.
    void ApplyToUnitData(UnitData& unitData) const;

    // In the words of those who balance.
    static void Fields(auto& field) {
        using B = UnitBalanceOverride;
        field("Health", &B::health)("Projectiles", &B::projectileAmount)("Damage", &B::projectileDamage);
        field("Blast radius", &B::explosionRadius);
        field("Force from", &B::projectileForceMin)("Force to", &B::projectileForceMax);
        field("Gravity", &B::projectileGravityScale)("Mass", &B::projectileMass);
        field("Miss from °", &B::projectileAngleRandomnessMin)("Miss to °", &B::projectileAngleRandomnessMax);
        field("Seconds between", &B::projectileTimeBetweenSpawn);
    }
};
