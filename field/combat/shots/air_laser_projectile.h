#pragma once
#include "field/combat/shots/laser_projectile.h"

// A beam from the sky, straight down.
class AirLaserProjectile : public LaserProjectile {
public:
    void Init(Vec3 direction, std::shared_ptr<ProjectileData> projectileData, int level, int customPlayingSideIndex,
              float startingShootingTime, float startingMoveFactor) {
        Begin(direction, std::move(projectileData), level, customPlayingSideIndex, startingShootingTime,
              startingMoveFactor);
    }

protected:
    float MoveSpeed() const override { return 2; }
    BeamStrike::Kind Kind() const override { return BeamStrike::Kind::AirLaser; }
};
