#pragma once
#include <memory>

#include "engine/physics/physics.h"
#include "field/combat/shots/beam_strike.h"
#include "field/combat/shots/laser_beam.h"

struct ProjectileData;
struct Shot;

// A beam that stands in one place. Its end runs to what it meets first, burns there for a while, and goes out.
class LaserProjectile : public Component {
public:
    // Set in the template.
    Ref<SceneObject> targetHolder;  // the mark at its end, which the battle knows as the projectile

    bool inited = false;
    PlayingSide playingSide = PlayingSide::Player;
    LayerMask castleMask = 0;
    int level = 0;
    std::shared_ptr<ProjectileData> projectileData;
    float explosionDistance = 0;
    float damageProjectile = 0;
    float checkerDistance = 1;
    Vec3 direction;
    Ref<LaserBeam> laser;
    float shootingTime = 1.5f, shootingTimeFactor = 0;
    Vec2 endPoint;         // where it ends when it meets nothing
    float moveFactor = 0;  // of the way to its target
    float shootingLaserTimeFactor = 0;
    int laserSoundIndex = -1;

    // One that goes on from another has made a part of its way already. It needs no force: light is equally fast.
    void Init(const Shot& shot, float startingMoveFactor = 0);
    virtual void EndShot();
    // Its end is there at once, and nothing marks it: for a beam that goes on from another.
    void SnapToHitPointImmediate();
    void HideTargetHolderRenderers();
    void SetExplosionDamage() { explosionDistance *= 1.5f; }
    void SetDoubleDamage() { damageProjectile *= 2; }

    void OnFrame() override;
    void OnDestroyed() override;

protected:
    Vec2 Origin() const { return Place().Position().XY(); }
    Vec2 End() const { return targetHolder->transform.Position().XY(); }

    virtual float MoveSpeed() const = 0;
    virtual BeamStrike::Kind Kind() const = 0;
    virtual Vec2 Target() const;
    virtual void Strike(Vec2 target);
    // Whether it may win something with its end.
    virtual bool MeetsThings() { return true; }
    virtual void Meet(const Collider& thing);

private:
    void SetStrength();
    void Shine(Vec2 to);
    void GoDark();
};
