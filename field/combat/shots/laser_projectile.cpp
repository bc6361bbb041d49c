#include "field/combat/shots/laser_projectile.h"

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/battle/feats.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/volley.h"
#include "player/catalogue/units_holder.h"
#include "ui/vibrations_controller.h"

void LaserProjectile::Init(const Shot& shot, float startingMoveFactor) {
    constexpr float beyondCastle = 3;
    auto battle = BattleController::Instance();
    const PlayingSide turn = battle ? battle->CurrentSide() : PlayingSide::Player;
    playingSide = shot.side == PlayingSide::None ? turn : shot.side;
    castleMask = Blasts::TargetsOf(playingSide);
    direction = shot.direction;
    projectileData = shot.data;
    level = shot.level;
    Blasts::Preload(*projectileData);
    SetStrength();

    float reach = 30;
    if (auto castle = Blasts::CastleOf(OpponentOf(playingSide))) {
        const Vec2 edges = castle->GetMinMaxX();
        reach = std::abs((playingSide == PlayingSide::Player ? edges.y + beyondCastle : edges.x - beyondCastle) -
                         Origin().x);
    }
    endPoint = Origin() + direction.XY() * reach;

    if (auto templates = ProjectileController::Instance(); templates && templates->directLaser) {
        laser = Instantiate(templates->directLaser, Place().Position())->Get<LaserBeam>();
        laser->Show(Origin(), Origin());
    }
    if (auto sounds = SoundController::Instance(); sounds && laserSoundIndex < 0)
        laserSoundIndex = sounds->PlaySoundEffect(SoundType::LaserShooting);
    moveFactor = startingMoveFactor;
    inited = true;
    GlobalEvents::OnLaserShootingStart();
}

void LaserProjectile::SetStrength() {
    auto units = UnitsHolder::Instance();
    damageProjectile = projectileData->damage * (1 + (units ? units->damageIncreasePerLevel : 0) * float(level));
    explosionDistance = UnitsHolder::GetExplosionDistanceByLevel(projectileData->explosionRadius, level) *
                        Blasts::ClassicBotFactor(playingSide);
    checkerDistance = projectileData->checkerDistance;
}

Vec2 LaserProjectile::Target() const {
    auto hit = Physics::Ray(Origin(), direction.XY(), Physics::Unlimited, castleMask);
    return hit ? hit->point : endPoint;
}

void LaserProjectile::Shine(Vec2 to) {
    if (targetHolder) targetHolder->transform.SetPosition(to);
    if (laser) laser->Show(Origin(), to);
}

void LaserProjectile::OnFrame() {
    constexpr float betweenStrikes = 0.2f, hair = 1e-4f, pickUpReach = 1.15f;
    if (!inited) return;
    if (shootingTimeFactor >= shootingTime) return EndShot();
    const Vec2 target = Target();
    moveFactor += MoveSpeed() * Time::Delta();
    if (moveFactor >= 1) {
        Shine(target);
        shootingTimeFactor += Time::Delta();
        shootingLaserTimeFactor += Time::Delta();
        if (shootingLaserTimeFactor >= betweenStrikes - hair) {
            shootingLaserTimeFactor -= betweenStrikes;  // or each would be late for the next, and the last one too late
            Strike(target);
        }
    } else {
        Shine(Origin() + (target - Origin()) * Clamp01(moveFactor));
    }
    if (!inited || !MeetsThings()) return;
    if (auto thing = Physics::InCircle(End(), checkerDistance * pickUpReach, Layers::Mask({Layers::PowerUp})))
        Meet(*thing);
}

void LaserProjectile::Strike(Vec2 target) {
    BeamStrike{Kind(),     Object(),          projectileData,   playingSide,
               castleMask, explosionDistance, damageProjectile, direction.XY()}
        .At(target);
}

void LaserProjectile::Meet(const Collider& thing) {
    auto crate = thing.GetInParents<BoostPowerUp>();
    if (!crate) return;
    if (crate->boostType == Boosts::damageUp) SetDoubleDamage();
    if (crate->boostType == Boosts::explosionRadiusUp) SetExplosionDamage();
    if (auto strikes = PowerUpsController::instance; strikes && crate->boostType == Boosts::meteorStrike)
        strikes->TriggerMeteorStrike(level, playingSide);
    crate->DetectHit();
    Feats::onPowerUpTaken();
}

void LaserProjectile::SnapToHitPointImmediate() {
    if (!inited) return;
    moveFactor = 1;
    Shine(Target());
}

void LaserProjectile::HideTargetHolderRenderers() {
    if (!targetHolder) return;
    for (const auto& picture : targetHolder->GetAllInChildren<Renderer>(SceneObject::Inactive::Included))
        picture->SetEnabled(false);
}

void LaserProjectile::GoDark() {
    if (laser) Destroy(Ref(laser->Object()));
    if (auto sounds = SoundController::Instance(); sounds && laserSoundIndex >= 0)
        sounds->StopPlayingSlowly(laserSoundIndex);
    laserSoundIndex = -1;
}

void LaserProjectile::EndShot() {
    if (!std::exchange(inited, false)) return;
    GlobalEvents::OnLaserShootingEnd();
    GoDark();
    ShotsInAir::End(targetHolder);
    SoundController::Play(SoundType::DestroySpell);
    VibrationsController::VibrateSoft();
    Destroy(Ref(Object()));
}

void LaserProjectile::OnDestroyed() {
    GoDark();
    if (std::exchange(inited, false)) GlobalEvents::OnLaserShootingEnd();
}
