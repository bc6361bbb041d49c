#include "field/combat/shots/holy_bomb_projectile.h"

#include "core/sound_players/sound_controller_secondary.h"
#include "engine/math/direction.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"
#include "field/combat/blasts.h"

namespace {

constexpr auto sleeping = SceneObject::Inactive::Included;

bool LiesIn(const SceneObject& object, const Ref<SceneObject>& parent) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (parent == above) return true;
    return false;
}

}  // namespace

// It bounces off everything, and rolls a little.
void HolyBombProjectile::Dress(Ref<SpriteRenderer>) {
    collider = Get<CircleCollider>();
    collider->SetTrigger(false);
    collider->SetSurface(0.8f, 0.2f);
    subProjectileData = ProjectileData::Find("HolyBombShard");
}

void HolyBombProjectile::OnLaunched() {
    collider->touched.Add(this, &HolyBombProjectile::Bounce);
    _spawnTime = Time::Now();
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (player && enemy) {
        const auto distance = [this](const auto& castle) {
            return Distance(castle->Place().Position().XY(), Place().Position().XY());
        };
        _spawnCastle = (distance(player) <= distance(enemy) ? player : enemy)->Object();
    }
    if (rb->Velocity().x < 0) _spinDirection = -1;
    Start(TemporarilyIgnoreOwnCastleCollisions());
    IgnoreShields();
}

// ---- What it flies through

Routine HolyBombProjectile::TemporarilyIgnoreOwnCastleCollisions() {
    auto castle = Blasts::CastleOf(playingSide);
    if (!castle) co_return;
    // Also its base and its wheels.
    auto rig = castle->GetInParents<CastleMovement>();
    const auto walls = (rig ? rig->Object() : castle->Object())->GetAllInChildren<Collider>(sleeping);
    for (const auto& wall : walls) collider->Ignore(*wall);
    co_await Seconds(ignoreOwnCastleCollisionSeconds);
    // From the rear rooms of a large one it is still on its way out.
    const auto isInside = [&] {
        const Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
        return Rect::FromCorners({x.x, y.x}, {x.y, y.y}).Overlaps(collider->Bounds());
    };
    co_await Until([&] { return _detonated || !collider || !castle || !isInside(); });
    if (_detonated || !collider) co_return;
    for (const auto& wall : walls)
        if (wall) collider->Ignore(*wall, false);
}

bool HolyBombProjectile::IsFriendly(const ShieldSpawnable& shield) const {
    const bool isNew = Time::Now() - _spawnTime <= ignoreNearbyShieldOnSpawnSeconds;
    return shield.playingSide == playingSide || (isNew && _spawnCastle && LiesIn(*shield.Object(), _spawnCastle));
}

void HolyBombProjectile::IgnoreShields() {
    for (const auto& near : Physics::AllInCircle(Place().Position().XY(), ignoreOwnShieldCheckRadius)) {
        auto shield = near->GetInParents<ShieldSpawnable>();
        if (!shield || !IsFriendly(*shield)) continue;
        collider->Ignore(*near);
        _ignoredOwnShieldColliders.insert(near);
    }
}

// True for its own side's shields: the bomb is let out.
bool HolyBombProjectile::PassesShield(const Ref<Collider>& other) {
    auto shield = other->GetInParents<ShieldSpawnable>();
    if (!shield) return false;
    if (!IsFriendly(*shield)) {
        if (_damagedShields.insert(shield).second) shield->ApplyDamage(damageProjectile);
        return false;
    }
    if (!_ignoredOwnShieldColliders.insert(other).second) return true;
    collider->Ignore(*other);
    if (disableFriendlyShieldCollidersSeconds > 0 && _tempDisabledFriendlyShields.insert(shield).second)
        Start(DisableShieldCollidersForSeconds(shield, disableFriendlyShieldCollidersSeconds));
    return true;
}

Routine HolyBombProjectile::DisableShieldCollidersForSeconds(Ref<ShieldSpawnable> shield, float seconds) {
    // Whatever becomes of the bomb, the shield must be whole again.
    struct Opening {
        std::vector<Ref<Collider>> walls;
        ~Opening() {
            for (const auto& wall : walls)
                if (wall) wall->SetEnabled(true);
        }
    } opening;
    for (const auto& wall : shield->Object()->GetAllInChildren<Collider>(sleeping)) {
        if (!wall->IsEnabled()) continue;
        wall->SetEnabled(false);
        opening.walls.push_back(wall);
    }
    co_await Seconds(seconds);
    _tempDisabledFriendlyShields.erase(shield);
}

// ---- In flight

void HolyBombProjectile::OnFrame() {
    if (!projectileData || _detonated || HandleTimeoutBeforeDestroy()) return;
    if (IsOutOfBounds()) return OnProjectileHit(false, false);
    FollowWay();
    GoAlongWay(Layers::Mask({Layers::PowerUp, Layers::Portal}));
}

bool HolyBombProjectile::MeetThings() { return ProbePowerUps() || ProbePortals(); }

void HolyBombProjectile::OnLateFrame() {
    if (_detonated || !_wobbleEnabled || !projectileVisual || !rb || rb->Velocity().LengthSquared() < 0.01f) return;
    _wobbleTime += spinSpeedDegreesPerSecond * _spinDirection * Time::Delta();
    projectileVisual->transform.SetLocalAngle(_wobbleTime);
}

void HolyBombProjectile::StopWobble() {
    if (std::exchange(_wobbleEnabled, false) && projectileVisual) projectileVisual->transform.SetLocalRotation({});
}

void HolyBombProjectile::Bounce(const Collider::Contact& contact) {
    if (_detonated || !contact.other || PassesShield(contact.other)) return;
    StopWobble();
    if (_detonateCoroutine.IsRunning()) return;
    rb->SetDrag(2, 6);  // it comes to rest near what it has struck
    _detonateCoroutine = Start(DetonateAfterDelay());
}

Routine HolyBombProjectile::DetonateAfterDelay() {
    constexpr double song = 1.7;
    if (auto sounds = SoundControllerSecondary::Instance())
        _hallelujahSfxIndex = sounds->PlaySoundEffect(SoundTypeSecondary::hallelujah);
    co_await Seconds(song);
    Detonate();
}

void HolyBombProjectile::CancelDetonationCountdownAndSound() {
    _detonateCoroutine.Stop();
    if (auto sounds = SoundControllerSecondary::Instance(); sounds && _hallelujahSfxIndex >= 0)
        sounds->StopPlaying(_hallelujahSfxIndex);
    _hallelujahSfxIndex = -1;
}

// ---- The end

void HolyBombProjectile::Detonate() {
    if (std::exchange(_detonated, true)) return;
    StopWobble();
    BeginSpawnSubProjectiles();
    SetExplosionDistanceBasedOnPartLevel(Blasts::PartLevelAt(Place().Position().XY(), checkerDistance, playingSide));
    hits = Physics::AllInCircle(Place().Position().XY(), explosionDistance, castleMask);
    TriggerHit();
}

void HolyBombProjectile::OnProjectileHit(bool hasHitCastle, bool isPortal) {
    StopWobble();
    if (isPortal)
        CancelDetonationCountdownAndSound();
    else if (!hasHitCastle && IsOutOfBounds())
        SpawnSubProjectilesImmediate(true);
    else if (!hasHitCastle)
        BeginSpawnSubProjectiles();
    _detonated = true;
    Projectile::OnProjectileHit(hasHitCastle, isPortal);
}

void HolyBombProjectile::BeginSpawnSubProjectiles() {
    if (std::exchange(_subProjectilesSpawned, true)) return;
    Start(SpawnSubProjectiles());
}

// The shot must not end before the shards have left.
Routine HolyBombProjectile::SpawnSubProjectiles() {
    ShotsInAir::Ticket ticket(subProjectileCount);
    co_await Seconds(0.2);
    DoSpawnSubProjectiles(ticket, false);
}

void HolyBombProjectile::SpawnSubProjectilesImmediate(bool clampInsideBounds) {
    if (std::exchange(_subProjectilesSpawned, true)) return;
    ShotsInAir::Ticket ticket(subProjectileCount);
    DoSpawnSubProjectiles(ticket, clampInsideBounds);
}

float HolyBombProjectile::ClampInsideBounds(float x) const {
    constexpr float beyondCastles = 2.95f;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return x;
    const Vec2 playerX = player->GetMinMaxX(), enemyX = enemy->GetMinMaxX();
    const float margin = beyondCastles + randOffset;
    return std::clamp(x, std::min(playerX.x, enemyX.x) - margin, std::max(playerX.y, enemyX.y) + margin);
}

void HolyBombProjectile::DoSpawnSubProjectiles(ShotsInAir::Ticket& ticket, bool clampInsideBounds) {
    const auto& data = subProjectileData;
    const Vec3 origin = Place().Position();
    const Vec2 ahead = lastVelocity.LengthSquared() > 0.01f ? lastVelocity.Normalized() : Vec2::Right();
    for (int i = 0; i < subProjectileCount; ++i) {
        const Vec2 direction = Turned(ahead, 360.f / float(subProjectileCount) * float(i));
        Vec3 place = origin + direction * subProjectileSpawnOffset;
        if (clampInsideBounds) place.x = ClampInsideBounds(place.x);
        auto shard = Instantiate(data->gObject, place)->Get<Projectile>();
        shard->Init(direction, data->minMaxForce.y, data, level, playingSide);
        // Where the bomb's way ends, its shards begin theirs.
        if (clampInsideBounds) shard->randOffset = std::max(shard->randOffset, randOffset + 1);
        ticket.Launch(shard->Object());
    }
}

void HolyBombProjectile::OnDestroyed() { CancelDetonationCountdownAndSound(); }
