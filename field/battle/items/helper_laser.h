#pragma once

#include "engine/physics/physics.h"
#include "field/battle/items/helper_gun.h"

class Image;
class LaserBeam;

// Burns the other castle with a beam for a few seconds after one of its units has fired.
class HelperLaser : public HelperGun {
public:
    // Set in the template.
    Ref<SceneObject> laserGameObject;  // the beam
    float checkRadius = 0.2f;
    LayerMask indestructibleMask = Layers::Mask({Layers::Shield});
    LayerMask destructibleMaskPlayer = 0, destructibleMaskEnemy = 0;  // what stops it, except for shields
    LayerMask castleMaskPlayer = 0, castleMaskEnemy = 0;
    float damageTimeBase = 0.08f;
    float smoothTimeExtend = 0.08f, smoothTimeRetract = 0.06f, maxLaserSpeed = 60;

    Vec2 aimDirection;
    Ref<LaserBeam> lr;
    bool shootingLaser = false, laserRetracting = false;
    Vec2 endLaserPosition, endLaserVelocity;
    LayerMask destructibleMask = 0, castleMask = 0;
    std::shared_ptr<const Image> desShape;
    float explosionDistance = 1.1f;
    float damageTimeCurr = 0, timeActive = 0, timeActiveCurrent = 0;
    float _damage = 10;
    Ref<SceneObject> opposingCastle;
    int currentCastleHitLevel = 0;

    void Init(PlayingSide _playingSide, int _level) override;
    void Shoot() override;

    // The edge of the other castle that faces the turret.
    Vec2 GetCastlePartPos() const;
    bool GetHitPointPos(Vec2 dir) const;
    bool CheckIfIgnoreHit(const Collider& hit) const;
    void CheckHit(bool takeDamage);

    void OnFrame() override;
    void OnDisabled() override;

private:
    Vec2 Origin() const;
    float Facing() const { return playingSide == PlayingSide::Enemy ? 1.f : -1.f; }
    void SetDamage();
    void Aim();
    void TurnTo(Vec2 direction);
    Routine OpenBeam();
    void Burn();
    void Retract();
    void MoveTip(Vec2 to, float smoothTime);
    void Hurt(const Ref<Collider>& hit, Vec2 tip);
    void WinPrize(const Ref<Collider>& hit);
    bool IsOwnGoo(const Collider& hit) const;
    void StopSound();

    int soundIndex = -1;
};
