#include "field/combat/shots/flamethrower.h"

#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/shots/flame_projectile.h"
#include "field/combat/shots/flamethrower_pooling_controller.h"

void Flamethrower::StartFlamethrower(Vec2 _direction, PlayingSide side, std::shared_ptr<ProjectileData> data,
                                     int _level, BoostEffect _boost, int _boostLevel) {
    direction = _direction.Normalized();
    playingSide = side;
    projectileData = std::move(data);
    level = _level;
    boost = _boost;
    boostLevel = _boostLevel;
    Start(Stream());
}

Routine Flamethrower::Stream() {
    constexpr double apart = 0.025;
    const int flames = projectileData->amount;
    ShotsInAir::Ticket ticket(flames);
    auto muzzle = flameParticle ? flameParticle->GetInChildren<ParticleSystem>() : nullptr;
    if (muzzle) {
        flameParticle->transform.SetUp(direction);
        muzzle->Play();
    }
    // By the clock, so that a slow frame releases as many as its time is worth.
    double due = Time::Now();
    for (int i = 0; i < flames; ++i, due += apart) {
        while (Time::Now() < due) co_await NextFrame();
        auto pool = FlamethrowerPoolingController::Instance();
        auto flame = pool ? pool->GetFlame() : nullptr;
        if (flame) ReleaseFlame(flame, ticket);
    }
    if (muzzle) muzzle->Stop();
}

void Flamethrower::ReleaseFlame(const Ref<SceneObject>& object, ShotsInAir::Ticket& ticket) {
    constexpr float beyondCastle = 1;
    const bool isPlayer = playingSide == PlayingSide::Player;
    auto castle = Blasts::CastleOf(OpponentOf(playingSide));
    const Vec2 edges = castle ? castle->GetMinMaxX() : Vec2(-30, 30);
    auto flame = object->Get<FlameProjectile>();
    object->SetParent(nullptr);
    object->transform.SetUp(Turned(direction, Random::Range(angleOffset.x, angleOffset.y)));
    object->transform.SetPosition(Place().Position().XY());
    flame->Init(isPlayer ? 1 : -1, isPlayer ? edges.y + beyondCastle : edges.x - beyondCastle, playingSide,
                projectileData->damage, projectileData->desShape, level, projectileData->explosionRadius);
    if (boost == BoostEffect::ADRENALIN) flame->SetAdrenalinEffect(boostLevel);
    object->SetActive(true);
    ticket.Launch(object, false);
}
