#pragma once

// What there is to win between the castles, and on the ground before them.
enum class MiddlePowerUpType { Damage, ExplosionRadius, Multiplication, MeteorStrike, None };
enum class GroundPowerUpType { Multiplication, Subdivision, ExplosionDistance, Damage, None };

enum class PowerUpMovementType { Linear, FastLinear, EaseInOut, Jittery };

// What a crate holds, and what a gate on the ground gives.
enum class Boosts { damageUp, explosionRadiusUp, meteorStrike };
enum class GroundBoostPowerUpType { DamageIncrease, ExplosionIncrease };
