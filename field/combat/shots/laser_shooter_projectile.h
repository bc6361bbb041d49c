#pragma once
#include <limits>
#include <memory>

#include "core/global_events.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/boost_effect.h"
#include "field/combat/shots/laser_beam.h"

struct ProjectileData;

// A drone. It is thrown like a ball, glides over the other castle, flies to and fro there, and burns straight down
// when the player touches the screen or its time is up.
class LaserShooterProjectile : public Component {
public:
    enum Phase { Launched = -1, Gliding, Hovering, Firing, Retracting };

    // Set in the template.
    Ref<SortingGroup> spriteSG;
    Ref<Animator> anim;  // "Open" opens it

    Vec2 pointA, pointB;          // of the way to the castle
    Vec2 movePointA, movePointB;  // to and fro between these
    float speed = 5;
    float bend = 0.6f;
    Ref<RigidBody> rb;
    Vec2 p0, p1, p2, p3;  // the curve of its way
    float t = 0;
    float approxLen = 0;
    LayerMask castleMask = 0;
    float checkerDistance = 0, explosionDistance = 0, damageProjectile = 0;
    PlayingSide playingSide = PlayingSide::Player;
    bool initialized = false;
    float pointMidCastles = 0;
    std::shared_ptr<ProjectileData> projectileData;
    int reachedDestinationIndex = Gliding;
    int moveIndex = 0;
    float timeToAutoShoot = 4, timeToAutoShootFactor = 0;
    float botTargetX = std::numeric_limits<float>::quiet_NaN();
    bool useBotTargetX = false;
    float shootingTime = 3.5f, shootingTimeFactor = 0;
    float shootingLaserTimeFactor = 0;
    Ref<LaserBeam> laser;
    Vec2 laserHitPos;
    float laserReturnFactor = 0;
    int laserSoundIndex = -1;

    void Init(Vec2 direction, float force, std::shared_ptr<ProjectileData> projectileData, int level);
    void SetBotTargetX(float targetX);
    void SetAdrenalinEffect(int buffLevel);
    void EndShot();

    void Begin(Vec2 from, Vec2 to);
    float ApproximateLength() const;
    static Vec2 CubicBezier(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float u);

    void OnWoken() override;
    void OnPhysicsStep() override;
    void OnDestroyed() override;

private:
    Vec2 At() const { return Place().Position().XY(); }
    void SetCourse();
    void Fly();
    void Glide();
    void Hover();
    bool IsTimeToFire();
    void Fire();
    void OpenBeam();
    void Burn();
    void Retract();
    void GoDark();

    bool isShining = false;
};
