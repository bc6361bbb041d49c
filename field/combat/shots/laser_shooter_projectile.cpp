#include "field/combat/shots/laser_shooter_projectile.h"

#include "core/sound_players/sound_controller.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots/beam_strike.h"
#include "field/combat/shots/laser_man_timer.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/face_velocity.h"
#include "player/catalogue/units_holder.h"
#include "ui/vibrations_controller.h"

void LaserShooterProjectile::OnWoken() { rb = Get<RigidBody>(); }

void LaserShooterProjectile::Init(Vec2 direction, float force, std::shared_ptr<ProjectileData> data, int level) {
    auto battle = BattleController::Instance();
    auto units = UnitsHolder::Instance();
    projectileData = std::move(data);
    Blasts::Preload(*projectileData);
    playingSide = battle ? battle->CurrentSide() : PlayingSide::Player;
    damageProjectile = projectileData->damage * (1 + (units ? units->damageIncreasePerLevel : 0) * float(level));
    explosionDistance = UnitsHolder::GetExplosionDistanceByLevel(projectileData->explosionRadius, level);
    checkerDistance = projectileData->checkerDistance;
    castleMask = Blasts::TargetsOf(playingSide);
    rb->SetGravityScale(projectileData->gravityScale);
    rb->SetDrag(projectileData->drag);
    rb->Push(direction * (force / std::max(projectileData->mass, 0.0001f)));
    SetCourse();
    reachedDestinationIndex = Launched;
    initialized = true;
}

void LaserShooterProjectile::SetCourse() {
    constexpr float aboveCastle = 2;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return;
    const Vec2 playerX = player->GetMinMaxX(), enemyX = enemy->GetMinMaxX();
    pointMidCastles = (playerX.y + enemyX.x) / 2;
    const bool isPlayer = playingSide == PlayingSide::Player;
    const float height = (isPlayer ? enemy : player)->GetMinMaxY().y + aboveCastle;
    pointB = movePointA = {isPlayer ? enemyX.x : playerX.y, height};
    movePointB = {isPlayer ? enemyX.y : playerX.x, height};
    if (!isPlayer) timeToAutoShoot = Random::Range(0.5f, 4.f);
}

void LaserShooterProjectile::SetBotTargetX(float targetX) {
    botTargetX = targetX;
    useBotTargetX = true;
}

void LaserShooterProjectile::SetAdrenalinEffect(int buffLevel) {
    const AdrenalinBuff buff(buffLevel);
    damageProjectile *= buff.damage;
    explosionDistance *= buff.radius;
    if (auto controller = ProjectileController::Instance())
        for (const auto& sprite : Object()->GetAllInChildren<SpriteRenderer>())
            sprite->material = controller->adrenalinBuffProjectileMaterial;
}

// ---- Its way there

Vec2 LaserShooterProjectile::CubicBezier(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float u) {
    const float v = 1 - u;
    return a * (v * v * v) + b * (3 * v * v * u) + c * (3 * v * u * u) + d * (u * u * u);
}

void LaserShooterProjectile::Begin(Vec2 from, Vec2 to) {
    pointA = from;
    pointB = to;
    const float length = Distance(from, to);
    const Vec2 along = length > 1e-4f ? (to - from) / length : Vec2::Right(), aside = along.Left() * (bend * length);
    p0 = from;
    p1 = from + along * (0.25f * length) + aside;
    p2 = to - along * (0.25f * length) - aside;
    p3 = to;
    approxLen = ApproximateLength();
    t = 0;
}

float LaserShooterProjectile::ApproximateLength() const {
    constexpr int LEN_SAMPLES = 24;
    float length = 0;
    Vec2 before = p0;
    for (int i = 1; i <= LEN_SAMPLES; ++i) {
        const Vec2 at = CubicBezier(p0, p1, p2, p3, float(i) / LEN_SAMPLES);
        length += Distance(before, at);
        before = at;
    }
    return length;
}

void LaserShooterProjectile::OnPhysicsStep() {
    if (!initialized) return;
    if (Physics::InCircle(At(), explosionDistance, Layers::Mask({Layers::Ground}))) return EndShot();
    if (reachedDestinationIndex == Retracting && laser) Retract();
    switch (reachedDestinationIndex) {
        case Launched:
            return Fly();
        case Gliding:
            return Glide();
        case Hovering:
            return Hover();
        case Firing:
            return Fire();
        default:
            return;
    }
}

// Thrown steeply it hardly moves any more up there, and nobody shall wait for it.
void LaserShooterProjectile::Fly() {
    constexpr float slowing = 0.6f, longestGlide = 4;
    if (playingSide == PlayingSide::Player ? At().x < pointMidCastles : At().x > pointMidCastles) return;
    rb->SetGravityScale(0);
    speed = slowing * rb->Velocity().Length();
    reachedDestinationIndex = Gliding;
    Begin(At(), pointB);
    speed = std::max(speed, approxLen / longestGlide);
    // It flies higher than what the battle looks at while a shot flies.
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    if (auto camera = CameraController::Instance(); camera && castle) camera->CastlePosition(castle, 0.3f, 3, 1.5f);
}

void LaserShooterProjectile::Glide() {
    if (t >= 1) {
        reachedDestinationIndex = Hovering;
        rb->SetVelocity({});
        return;
    }
    const auto step = float(Time::PhysicsStep);
    t = std::min(t + step * speed / (approxLen > 1e-4f ? approxLen : 1), 1.f);
    rb->SetVelocity((CubicBezier(p0, p1, p2, p3, t) - At()) / step);
}

// ---- Over the castle

void LaserShooterProjectile::Hover() {
    const bool isPlayer = playingSide == PlayingSide::Player;
    auto clock = LaserManTimer::Instance;
    if (isPlayer && clock) clock->Init(timeToAutoShoot);
    const Vec2 way = (moveIndex % 2 ? movePointA : movePointB) - At();
    rb->SetVelocity(way.Normalized() * speed);
    if (way.Length() < std::max(0.1f, speed * float(Time::PhysicsStep))) ++moveIndex;
    timeToAutoShootFactor += float(Time::PhysicsStep);
    if (!IsTimeToFire()) return;
    if (isPlayer && clock) clock->StopTimer();
    ShotsInAir::StopPlayingWindWhistle();
    reachedDestinationIndex = Firing;
}

bool LaserShooterProjectile::IsTimeToFire() {
    if (timeToAutoShootFactor >= timeToAutoShoot) return true;
    if (playingSide == PlayingSide::Player) return Input::IsHeld() && !BattleController::IsCovered();
    return useBotTargetX && std::isfinite(botTargetX) && At().x <= botTargetX;
}

void LaserShooterProjectile::Fire() {
    constexpr float untilOpen = 0.4f;
    shootingTimeFactor += float(Time::PhysicsStep);
    if (auto facing = Get<FaceVelocity>()) facing->CustomFaceRotation({0, -1});
    rb->SetVelocity({});
    if (anim) anim->Set("Open", 1);
    if (shootingTimeFactor < untilOpen) return;
    if (!laser) OpenBeam();
    if (shootingTimeFactor >= shootingTime) {
        reachedDestinationIndex = Retracting;
        After(1, [this] { EndShot(); });
        return;
    }
    Burn();
}

void LaserShooterProjectile::OpenBeam() {
    constexpr int inFront = 20;
    auto templates = ProjectileController::Instance();
    if (!templates || !templates->laserManLaser) return;
    if (auto sounds = SoundController::Instance(); sounds && laserSoundIndex < 0)
        laserSoundIndex = sounds->PlayLaserShootingEffect();
    if (spriteSG) spriteSG->order += inFront;
    laser = Instantiate(templates->laserManLaser, Place().Position())->Get<LaserBeam>();
    laser->Show(At(), At());
    laserHitPos = At();
    GlobalEvents::OnLaserShootingStart();
    isShining = true;
}

void LaserShooterProjectile::Burn() {
    constexpr float betweenStrikes = 0.2f;
    Vec2 target = At();
    if (auto hit = Physics::Ray(At(), {0, -1}, Physics::Unlimited, castleMask)) {
        target = laserHitPos = hit->point;
        if (laser) laser->Show(At(), target);
    }
    shootingLaserTimeFactor += float(Time::PhysicsStep);
    if (shootingLaserTimeFactor < betweenStrikes) return;
    shootingLaserTimeFactor = 0;
    BeamStrike{BeamStrike::Kind::Drone, Object(), projectileData, playingSide, castleMask, explosionDistance,
               damageProjectile,        {}}
        .At(target);
}

void LaserShooterProjectile::Retract() {
    constexpr float pace = 1.5f;
    laserReturnFactor += pace * float(Time::PhysicsStep);
    laser->Show(At(), laserHitPos + (At() - laserHitPos) * Clamp01(laserReturnFactor));
    if (laserReturnFactor >= 1) GoDark();
}

// ---- Its end

// Whatever ends it, those who stand still while lasers shine must go on.
void LaserShooterProjectile::GoDark() {
    if (auto sounds = SoundController::Instance(); sounds && laserSoundIndex >= 0)
        sounds->StopPlayingSlowly(laserSoundIndex);
    laserSoundIndex = -1;
    if (laser) Destroy(Ref(laser->Object()));
    if (std::exchange(isShining, false)) GlobalEvents::OnLaserShootingEnd();
}

void LaserShooterProjectile::EndShot() {
    if (!std::exchange(initialized, false)) return;
    GoDark();
    if (auto clock = LaserManTimer::Instance; clock && playingSide == PlayingSide::Player) clock->StopTimer();
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::laserDroneExplosion, Place().Position());
    ShotsInAir::End(Object());
    SoundController::Play(SoundType::DestroySpell);
    VibrationsController::VibrateSoft();
    Destroy(Ref(Object()));
}

void LaserShooterProjectile::OnDestroyed() { GoDark(); }
