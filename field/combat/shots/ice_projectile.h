#pragma once
#include "field/combat/projectile.h"

// The ice cannon's ball. It runs along the ground instead of bursting, and slows the castle that it runs into. It
// carries the side of that castle.
class IceProjectile : public Projectile {
public:
    bool isSlidingOnGround = false, slideInit = false;
    float slideSpeed = 18, slideFriction = 0, slideMaxDuration = 10;
    float probeDown = 100, groundYOffset = 0.02f;
    bool alignToSlope = true;
    float slideDir = 1, slideElapsed = 0;

    void TriggerHit() override;
    void OnFrame() override;

protected:
    void MirrorVisual(bool isEnemyTurn) override;

private:
    void StayAboveGround();
    void Slide();
    bool SlidesIntoCastle();
    bool FollowGround();
};
