#pragma once
#include <vector>

#include "field/combat/shots/laser_projectile.h"

class PortalSpawnable;
class PowerUp;

// A beam from a unit along its aim. Gates split it, and the portals of the other side swallow it.
class DirectLaserShotProjectile : public LaserProjectile {
public:
    std::vector<Ref<PowerUp>> hitDuplicationGates;
    std::vector<Ref<PortalSpawnable>> hitPortals;
    bool isAbsorbingViaPortal = false;
    Ref<PortalSpawnable> absorbingPortal;
    Vec2 portalAbsorbPoint;

    DirectLaserShotProjectile() { shootingTime = 2; }

    void EndShot() override;
    void AddLaserToPortal(Ref<PortalSpawnable> portal);
    void SpawnDuplicateLaser(Ref<PowerUp> gate, Vec3 spawnPos);

protected:
    float MoveSpeed() const override { return 1.5f; }
    BeamStrike::Kind Kind() const override { return BeamStrike::Kind::DirectLaser; }
    Vec2 Target() const override;
    void Strike(Vec2 target) override;
    bool MeetsThings() override;
    void Meet(const Collider& thing) override;
};
