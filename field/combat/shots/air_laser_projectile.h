#pragma once
#include "field/combat/shots/laser_projectile.h"

// A beam from the sky, straight down.
class AirLaserProjectile : public LaserProjectile {
protected:
    float MoveSpeed() const override { return 2; }
    BeamStrike::Kind Kind() const override { return BeamStrike::Kind::AirLaser; }
};
