#include "field/combat/shots/fairy_projectile.h"

#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/shots_in_air.h"

void FairyProjectile::Dress(Ref<SpriteRenderer>) { secondaryProjectileData = ProjectileData::Find("FairySecondary"); }

void FairyProjectile::OnLaunched() {
    if (_allowTrailSpawn && trailSpawnIntervalSeconds > 0) _trailSpawnCoroutine = Start(SpawnSecondaryTrail());
}

Routine FairyProjectile::SpawnSecondaryTrail() {
    while (!_stopTrailSpawn) {
        co_await Seconds(trailSpawnIntervalSeconds);
        if (!_stopTrailSpawn) SpawnSecondaryProjectileAt(Place().Position());
    }
}

Vec2 FairyProjectile::FlightDirection() const {
    if (useVelocityDirection && rb && rb->Velocity().LengthSquared() > 1e-4f) return rb->Velocity().Normalized();
    return secondaryFixedDirection.LengthSquared() > 1e-4f ? secondaryFixedDirection.Normalized() : Vec2(0, -1);
}

void FairyProjectile::SpawnSecondaryProjectileAt(Vec3 position) {
    if (_stopTrailSpawn) return;
    const auto data = secondaryProjectileData;
    auto copy = Instantiate(data->gObject, position);
    for (const auto& fairy : copy->GetAllInChildren<FairyProjectile>(SceneObject::Inactive::Included))
        fairy->_allowTrailSpawn = false;
    auto star = copy->Get<Projectile>();
    const Vec2 direction = FlightDirection();
    const float force = data->minMaxForce.x * (secondaryForceMultiplier > 0 ? secondaryForceMultiplier : 1);
    star->Init(direction, 0, data, level, playingSide);
    star->rb->SetVelocity({});
    star->rb->SetSpin(0);
    star->rb->SetGravityScale(0);
    star->rb->SetDrag(0);
    star->rb->SetType(RigidBody::Type::Kinematic);
    _frozenTrailProjectiles.push_back({star, direction, force, HangingCount() % 2 ? -1 : 1});
    ShotsInAir::Ticket().Launch(copy);
}

void FairyProjectile::StopTrailSpawn() {
    _stopTrailSpawn = true;
    _trailSpawnCoroutine.Stop();
}

void FairyProjectile::OnProjectileHit(bool hasHitCastle, bool isPortal) {
    // Not from within its own routine, which may have led here.
    _stopTrailSpawn = true;
    Projectile::OnProjectileHit(hasHitCastle, isPortal);
}

// Across the flight, to the side where the castle is.
Vec2 FairyProjectile::ReleaseDirection(const FrozenTrailProjectile& hanging) const {
    const Vec2 usual(Forward(playingSide), 0);
    const Vec2 flight = hanging.mainDirAtSpawn.LengthSquared() > 1e-4f ? hanging.mainDirAtSpawn.Normalized() : usual;
    const Vec2 across = flight.Left();
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    if (!castle) return across * float(hanging.perpSign);
    const Vec2 way = castle->Place().Position().XY() - hanging.proj->Place().Position().XY();
    return Dot(across, way) < 0 ? -across : across;
}

void FairyProjectile::ReleaseFrozenTrailProjectiles() {
    for (const auto& hanging : std::exchange(_frozenTrailProjectiles, {})) {
        if (!hanging.proj || !hanging.proj->rb || hanging.proj->destroyed) continue;
        auto& body = *hanging.proj->rb;
        body.SetType(RigidBody::Type::Dynamic);
        body.SetGravityScale(hanging.proj->projectileData->gravityScale);
        body.SetDrag(hanging.proj->projectileData->drag);
        body.SetVelocity({});
        if (hanging.launchForce > 1e-4f) body.Push(ReleaseDirection(hanging) * hanging.launchForce);
    }
}

void FairyProjectile::OnDestroyed() {
    StopTrailSpawn();
    ReleaseFrozenTrailProjectiles();
}
