#include "field/battle/items/helper_gun.h"

#include "engine/math/direction.h"
#include "engine/math/numbers.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile_controller.h"

void HelperGun::ShootWithOwner() {
    (playingSide == PlayingSide::Player ? GlobalEvents::onPlayerFireWeapon : GlobalEvents::onEnemyFireWeapon)
        .Add(this, &HelperGun::Shoot);
}

void HelperGun::DestroyHelperItem() {
    GlobalEvents::onPlayerFireWeapon.Remove(this, &HelperGun::Shoot);
    GlobalEvents::onEnemyFireWeapon.Remove(this, &HelperGun::Shoot);
}

Ref<CastleManager> HelperGun::Opponent() const { return Blasts::CastleOf(OpponentOf(playingSide)); }

void HelperGun::Fire(Vec2 direction, float force, PlayingSide side, std::optional<Vec3> target) {
    AimCannonToward(direction, Object(), playingSide == PlayingSide::Enemy);
    Start(TurnToOriginalRot());
    const Shot shot{.data = projectileData,
                    .amount = projectileData->amount,
                    .direction = direction,
                    .force = force,
                    .level = level,
                    .side = side,
                    .target = target};
    auto shots = ProjectileController::Instance();
    shots->Start(shots->InstantiateProjHelper(shot, muzzle, generalCastleHelperItem->helperItemSO));
}

void HelperGun::AimCannonToward(Vec2 dir, Ref<SceneObject> cannon, bool isEnemy) {
    const float angle = AngleOf(dir) + (isEnemy ? 180 : 0);
    const float from = cannon->transform.Angle();
    _aimTween.Kill();
    _aimTween = Tweens::Between<float>(cannon, from, from + DeltaAngle(from, angle), 0.3f, [cannon](float now) {
                    cannon->transform.SetAngle(now);
                }).Eased(Ease::OutCubic);
}

Routine HelperGun::TurnToOriginalRot() {
    co_await Seconds(3);
    _aimTween.Kill();
    const float start = Place().LocalAngle(), way = DeltaAngle(start, localEulerAngles.z);
    for (float elapsed = 0; elapsed < returnDuration; co_await NextFrame()) {
        elapsed += Time::Delta();
        const float t = Clamp01(elapsed / returnDuration);
        Place().SetLocalAngle(start + way * t * t * (3 - 2 * t));
    }
    Place().SetLocalAngle(localEulerAngles.z);
}
