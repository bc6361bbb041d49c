#pragma once
#include "field/combat/projectile.h"

// The ice cannon's ball. It runs along the ground instead of bursting, slows the castle that it runs into, and leaves a
// block of ice there. It carries the side of that castle.
class IceProjectile : public Projectile {
public:
    Ref<SceneObject> iceBlockPrefab;

    bool isSlidingOnGround = false, slideInit = false;
    float slideSpeed = 18, slideFriction = 0, slideMaxDuration = 10;
    float probeDown = 100, groundYOffset = 0.02f;
    bool alignToSlope = true;
    float slideDir = 1, slideElapsed = 0;

    void Dress(Ref<SpriteRenderer> picture) override;
    void TriggerHit() override;
    void OnProjectileHit(bool hasHitcastle, bool isPortal) override;
    void OnFrame() override;

protected:
    void MirrorVisual() override;

private:
    void StayAboveGround();
    void Slide();
    bool SlidesIntoCastle();
    bool FollowGround();
};
