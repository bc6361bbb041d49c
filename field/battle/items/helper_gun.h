#pragma once
#include <memory>
#include <optional>

#include "engine/math/vector.h"
#include "engine/motion/tween.h"
#include "field/battle/items/helper_item.h"

class CastleManager;
struct ProjectileData;

// A helper with a barrel, which turns towards its shot and comes back to rest later.
class HelperGun : public HelperItem {
public:
    // Set in the template.
    std::shared_ptr<ProjectileData> projectileData;
    Ref<SceneObject> muzzle;
    Vec3 localEulerAngles;  // at rest
    float returnDuration = 0.5f;

    virtual void Shoot() = 0;
    void DestroyHelperItem() override;

    void AimCannonToward(Vec2 dir, Ref<SceneObject> cannon, bool isEnemy);
    Routine TurnToOriginalRot();

protected:
    void ShootWithOwner();  // whenever one of its side's units fires
    Ref<CastleManager> Opponent() const;
    // Turns the barrel and fires along it. The side is that of the projectile.
    void Fire(Vec2 direction, float force, PlayingSide side, std::optional<Vec3> target = {});

private:
    Tween _aimTween;
};
