#include "field/combat/shots/pirate_ship.h"

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/math/smooth_damp.h"
#include "engine/motion/transform_tweens.h"
#include "engine/particles/particle_system.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile.h"
#include "field/combat/shots_in_air.h"

void PirateShip::SetData(Vec2 target, int _level, PlayingSide side) {
    constexpr float size = 1.5f, flashSize = 0.6f;
    level = _level;
    playingSide = side;
    targetPosition = target;
    Tweens::Scale(Object(), {side == PlayingSide::Player ? -size : size, size, size}, 1);
    ShotsInAir::StopPlayingWindWhistle();
    if (muzzleFlash) {
        muzzleFlash->Object()->SetParent(nullptr);
        muzzleFlash->Place().SetLocalScale(Vec3::One() * flashSize);
    }
    auto castle = Blasts::CastleOf(OpponentOf(side));
    if (auto camera = CameraController::Instance(); camera && castle) camera->CastlePosition(castle, 0.1f, 4, 4);
    ShotsInAir::Ticket().Launch(Object(), false);
    SetTargetRot(false);
    Start(StartShooting());
}

void PirateShip::OnFrame() {
    speedFactor = std::min(speedFactor + Time::Delta(), 1.f);
    const Vec2 at = MoveTowards(Place().Position().XY(), targetPosition, moveSpeed * speedFactor * Time::Delta());
    Place().SetPosition(at);
    reachedPosition = Distance(at, targetPosition) < 0.1f;
    ApplyRot();
}

void PirateShip::ApplyRot() {
    rot = SmoothDampAngle(rot, targetRot, rotVel, smoothTime, Time::Delta());
    if (std::abs(DeltaAngle(rot, targetRot)) <= settleAngle) SetTargetRot(false);
    Place().SetAngle(rot);
}

void PirateShip::SetTargetRot(bool force) {
    constexpr int mostDraws = 10;
    for (int i = 0; i < mostDraws; ++i) {
        targetRot = Random::Range(rotBounds.x, rotBounds.y);
        if (force || std::abs(DeltaAngle(rot, targetRot)) >= minTargetChange) return;
    }
}

Routine PirateShip::StartShooting() {
    constexpr int rounds = 2;
    constexpr float upAndAway = 15;
    co_await Until([this] { return reachedPosition; });
    for (size_t shot = 0; shot < rounds * cannons.size(); ++shot) {
        FireCannon(*cannons[shot % cannons.size()]);
        co_await Seconds(0.3);
    }
    co_await Seconds(1);
    ShotsInAir::End(Object());
    reachedPosition = false;
    targetPosition.y += upAndAway;
    co_await Until([this] { return reachedPosition; });
    Ref<SceneObject> ship = Object();
    Tweens::Scale(ship, 0, 1).OnComplete([ship] { Destroy(ship); });
}

void PirateShip::FireCannon(const SceneObject& cannon) {
    const Vec2 direction = -cannon.transform.Up().XY();
    const Vec3 muzzle = cannon.Child(0)->transform.Position();
    auto ball = Instantiate(cannonballProjectile->gObject, muzzle)->Get<Projectile>();
    ball->Init(direction, cannonballProjectile->minMaxForce.y, cannonballProjectile, level, playingSide);
    ShotsInAir::Ticket().Launch(ball->Object(), false);
    SoundController::Play(SoundType::BigMissileShoot);
    if (!muzzleFlash) return;
    muzzleFlash->Place().SetPosition(muzzle);
    muzzleFlash->Place().SetUp(direction);
    muzzleFlash->Play();
}

void PirateShip::OnDestroyed() {
    ShotsInAir::End(Object());
    if (muzzleFlash) Destroy(Ref(muzzleFlash->Object()));
}
