#include "field/battle/items/helper_laser.h"

#include <algorithm>

#include "core/sound_players/sound_controller_secondary.h"
#include "engine/base/log.h"
#include "engine/math/random.h"
#include "engine/math/smooth_damp.h"
#include "field/battle/battle_controller.h"
#include "field/battle/items/general_castle_helper_item.h"
#include "field/battle/items/goo_splat_point.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battle/roster/units_controller.h"
#include "field/battlefield/hexa_array.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/castle_upgrade_data.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/boost_power_up.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shots/laser_beam.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent_health.h"

namespace {

constexpr float size = 1.1f, endless = 1000;
// Above the castle's foot. Of a low castle it is less, or the beam would pass over it.
constexpr float aimHeight = 3, aimShare = 0.45f;

}  // namespace

void HelperLaser::Init(PlayingSide _playingSide, int _level) {
    HelperGun::Init(_playingSide, _level);
    if (laserGameObject)
        lr = laserGameObject->Get<LaserBeam>();
    else
        Log::Error("[HelperLaser] laserGameObject not assigned.");
    if (laserGameObject && !lr) Log::Error("[HelperLaser] laserGameObject has no beam.");
    const bool isPlayer = playingSide == PlayingSide::Player;
    destructibleMask = isPlayer ? destructibleMaskEnemy : destructibleMaskPlayer;
    castleMask = isPlayer ? castleMaskEnemy : castleMaskPlayer;
    auto castle = Opponent();
    if (!castle) {
        Log::Error("[HelperLaser] opposingCastle is null (BattleController/castles not ready). Disabling HelperLaser.");
        SetEnabled(false);
        return;
    }
    opposingCastle = castle->Object();
    ShootWithOwner();
    explosionDistance = size;
    desShape = projectileData->desShape;
    timeActive = float(level) * 0.4f + 2;
    After(0.1, [this] { SetDamage(); });
}

void HelperLaser::SetDamage() {
    auto units = UnitsController::Instance();
    const float health = units ? UnitsController::ComputeAverageHealth(units->OpponentsOf(playingSide)) : 0;
    _damage = health * 0.05f + health * float(level) * 0.02f;
    if (_damage <= 0) _damage = 10;
}

Vec2 HelperLaser::Origin() const { return (muzzle ? muzzle->transform : Place()).Position().XY(); }

Vec2 HelperLaser::GetCastlePartPos() const {
    if (!opposingCastle) return Place().Position().XY();
    auto maker = opposingCastle->Get<CastleMaker>();
    const Transform& place = opposingCastle->transform;
    return (maker->GetMidPositionAnchoredBottom() + place.Right() * (Facing() * maker->GetWorldWidth() / 2) +
            place.Up() * std::min(aimHeight, aimShare * maker->GetWorldHeight()))
        .XY();
}

bool HelperLaser::GetHitPointPos(Vec2 dir) const {
    if (!muzzle || !opposingCastle) return false;
    const Vec2 edge = GetCastlePartPos(), inwards = opposingCastle->transform.Right().XY() * -Facing();
    return std::ranges::any_of(Physics::RayAll(Origin(), dir, endless, castleMask), [&](const Physics::Hit& hit) {
        return hit.collider && hit.collider->Object()->tag != "CastleBottomPart" && Dot(inwards, hit.point - edge) >= 0;
    });
}

void HelperLaser::Shoot() {
    if (!opposingCastle || !IsArmed() || shootingLaser) return;
    explosionDistance = size;
    if (auto battle = BattleController::Instance()) battle->additionalDelayAfterTurnEnd = timeActive - 0.5f;
    SpendShot();
    timeActiveCurrent = 0;
    Aim();
    Start(OpenBeam());
    if (lr) lr->Show(Origin(), Origin());
}

void HelperLaser::Aim() {
    constexpr int tries = 100;
    const Vec2 edge = GetCastlePartPos(), up = opposingCastle->transform.Up().XY();
    const float height = opposingCastle->Get<CastleMaker>()->GetWorldHeight();
    for (int i = 0; i < tries; ++i) {
        const Vec2 way = edge + up * (Random::Range(0.f, 0.3f) * height) - up - Origin();
        if (way.LengthSquared() <= 1e-4f) continue;
        if (GetHitPointPos(way.Normalized())) return TurnTo(way.Normalized());
    }
    const Vec2 way = edge - Origin();
    TurnTo(way.LengthSquared() > 1e-4f ? way.Normalized() : up);
}

void HelperLaser::TurnTo(Vec2 direction) {
    aimDirection = direction;
    AimCannonToward(direction, Object(), playingSide == PlayingSide::Enemy);
}

Routine HelperLaser::OpenBeam() {
    co_await Seconds(2);
    shootingLaser = true;
    laserRetracting = false;
    if (auto sounds = SoundControllerSecondary::Instance())
        soundIndex = sounds->PlaySoundEffect(SoundTypeSecondary::laserLoop);
    if (laserGameObject) laserGameObject->SetActive(true);
    GlobalEvents::OnLaserShootingStart();
    endLaserPosition = Origin();
    endLaserVelocity = {};
}

void HelperLaser::OnFrame() {
    if (shootingLaser)
        Burn();
    else if (laserRetracting)
        Retract();
}

void HelperLaser::MoveTip(Vec2 to, float smoothTime) {
    endLaserPosition = SmoothDamp(endLaserPosition, to, endLaserVelocity, smoothTime, Time::Delta(), maxLaserSpeed);
    if (lr) lr->Show(Origin(), endLaserPosition);
}

bool HelperLaser::IsOwnGoo(const Collider& hit) const {
    auto goo = hit.Get<GooSplatPoint>();
    return goo && goo->playingSide == playingSide;
}

bool HelperLaser::CheckIfIgnoreHit(const Collider& hit) const {
    auto shield = hit.GetInParents<ShieldSpawnable>();
    return hit.GetInParents<PowerUp>() || (shield && shield->playingSide == playingSide) || IsOwnGoo(hit) ||
           hit.Object()->layer == Layers::Portal;
}

void HelperLaser::Burn() {
    constexpr int mostRecasts = 50;
    auto hit = Physics::Ray(Origin(), aimDirection, endless, destructibleMask);
    for (int i = 0; i < mostRecasts && hit && CheckIfIgnoreHit(*hit->collider); ++i)
        hit = Physics::Ray(hit->point + aimDirection * 2, aimDirection, endless, destructibleMask);
    MoveTip(hit ? hit->point : Origin() + aimDirection * endless, smoothTimeExtend);

    const bool isTime = damageTimeCurr >= damageTimeBase + float(currentCastleHitLevel) * 0.05f;
    CheckHit(isTime);
    damageTimeCurr = (isTime ? 0 : damageTimeCurr) + Time::Delta();
    if (timeActiveCurrent >= timeActive) {
        StopSound();
        shootingLaser = false;
        laserRetracting = true;
        endLaserVelocity = {};
    }
    timeActiveCurrent += Time::Delta();
}

void HelperLaser::Retract() {
    constexpr float near = 0.02f;
    MoveTip(Origin(), smoothTimeRetract);
    if (Distance(endLaserPosition, Origin()) > near) return;
    laserRetracting = false;
    if (laserGameObject) laserGameObject->SetActive(false);
    Start(TurnToOriginalRot());
    endLaserVelocity = {};
    GlobalEvents::OnLaserShootingEnd();
}

void HelperLaser::CheckHit(bool takeDamage) {
    const Vec2 tip = endLaserPosition;
    auto marked = Physics::InCircle(tip, checkRadius, Layers::Mask({Layers::CastleUpgradeData}));
    auto mark = marked ? marked->Get<CastleUpgradeData>() : nullptr;
    currentCastleHitLevel = mark ? mark->index : 0;
    if (!takeDamage) return;

    for (const auto& hit : Physics::AllInCircle(tip, checkRadius, indestructibleMask)) {
        auto shield = hit->GetInParents<ShieldSpawnable>();
        if (shield && shield->playingSide != playingSide) shield->ApplyDamagePercent(0.1f);
    }
    auto hits = Physics::AllInCircle(tip, checkRadius, destructibleMask);
    std::erase_if(hits, [this](const auto& hit) { return IsOwnGoo(*hit); });
    if (hits.empty()) return;
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::laserHelperExplosion, tip, Vec3::One());
    for (const auto& hit : hits)
        if (hit) Hurt(hit, tip);
}

void HelperLaser::Hurt(const Ref<Collider>& hit, Vec2 tip) {
    if (auto unit = hit->GetInParents<AgentHealth>()) {
        unit->TakeDamage(_damage, false);
        currentCastleHitLevel = 0;
    } else if (auto ice = hit->GetInParents<HexaArray>()) {
        if (ice->playingSide == playingSide) ice->Explode(nullptr, false, 0);
    } else if (auto goo = hit->Get<GooSplatPoint>()) {
        goo->OnHitByProjectile();
    } else {
        WinPrize(hit);
    }
    if (hit && Blasts::Cut(*hit, desShape, tip, explosionDistance, Random::Range(0.f, 360.f)))
        Blasts::LeaveSoot(tip, explosionDistance, playingSide);
}

void HelperLaser::WinPrize(const Ref<Collider>& hit) {
    auto crate = hit->GetInParents<BoostPowerUp>();
    if (!crate) return;
    if (crate->boostType == Boosts::damageUp && ShotsInAir::instance)
        for (const auto& flying : std::vector(ShotsInAir::instance->projectiles))
            if (auto projectile = flying ? flying->Get<Projectile>() : nullptr) projectile->SetDoubleDamage();
    if (auto strikes = PowerUpsController::instance; strikes && crate->boostType == Boosts::meteorStrike)
        strikes->TriggerMeteorStrike(level, playingSide);
    if (crate->boostType == Boosts::explosionRadiusUp) explosionDistance *= 1.2f;
    crate->DetectHit();
}

void HelperLaser::StopSound() {
    if (auto sounds = SoundControllerSecondary::Instance(); sounds && soundIndex >= 0) sounds->StopPlaying(soundIndex);
    soundIndex = -1;
}

// It may fall while it burns.
void HelperLaser::OnDisabled() {
    StopSound();
    const bool wasShining = shootingLaser || laserRetracting;
    shootingLaser = laserRetracting = false;
    if (laserGameObject) laserGameObject->SetActive(false);
    if (wasShining) GlobalEvents::OnLaserShootingEnd();
}
