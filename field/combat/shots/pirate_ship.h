#pragma once
#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class ParticleSystem;
struct ProjectileData;

// Comes sailing through the air, fires each of its cannons twice at the castle below, and sails off.
class PirateShip : public Component {
public:
    // Set in the template.
    std::vector<Ref<SceneObject>> cannons;  // point downwards; the first child of each is the muzzle
    float moveSpeed = 5;
    std::shared_ptr<ProjectileData> cannonballProjectile;
    Ref<ParticleSystem> muzzleFlash;
    Vec2 rotBounds{-5, 5};
    float smoothTime = 0.2f, settleAngle = 0.25f, minTargetChange = 2;

    bool reachedPosition = false;
    Vec2 targetPosition;
    int level = 0;
    PlayingSide playingSide = PlayingSide::Player;
    float speedFactor = 0;
    float rot = 0, targetRot = 0, rotVel = 0;

    void SetData(Vec2 targetPosition, int level, PlayingSide playingSide);

    void OnFrame() override;
    void OnDestroyed() override;

private:
    void SetTargetRot(bool force);
    void ApplyRot();
    Routine StartShooting();
    void FireCannon(const SceneObject& cannon);
};
