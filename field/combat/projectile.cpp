#include "field/combat/projectile.h"

#include "core/game_settings.h"
#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "engine/particles/particle_system.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/unit_destruction_testing_grounds_runtime.h"
#include "field/battlefield/particles_controller.h"
#include "field/bots/human_like_bot_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_sway.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_up.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shot_sounds.h"
#include "field/combat/shots/boomerang_rotator.h"
#include "field/combat/shots_in_air.h"
#include "player/catalogue/units_holder.h"

using Ravelok::HumanLikeBots::HumanLikeBotController;

void Projectile::Init(Vec3 direction, float force, std::shared_ptr<ProjectileData> data, int _level, PlayingSide side) {
    auto battle = BattleController::Instance();
    const PlayingSide turn = battle ? battle->CurrentSide() : PlayingSide::Player;
    projectileData = std::move(data);
    initialForce = force;
    level = _level;
    spawnTurnCounter = battle ? battle->turnCounter : -1;
    playingSide = side == PlayingSide::None ? turn : side;
    castleMask = Blasts::TargetsOf(playingSide);
    desShape = projectileData->desShape;
    checkerDistance = projectileData->checkerDistance;
    randOffset = Random::Range(0.f, battle && Ravelok::BattleSettings::GetConfig()->useFasterMatch ? 2.f : 7.f);
    probedUntil = Place().Position().XY();

    MirrorVisual();
    SetStrength();
    Blasts::Preload(*projectileData);
    if (auto rotator = Object()->GetInChildren<BoomerangRotator>()) rotator->Init(playingSide);
    Launch(direction.XY() * force);
    OnLaunched();
}

void Projectile::MirrorVisual() {
    if (!projectileVisual || playingSide != PlayingSide::Enemy || !shouldFlipVisualForEnemy) return;
    Transform& visual = projectileVisual->transform;
    visual.SetLocalScale(visual.LocalScale() * Vec3(1, -1, 1));
}

void Projectile::SetStrength() {
    const auto steps = float(level);
    if (isHelperProjectile) {
        auto units = UnitsController::Instance();
        const float health = units ? units->GetAverageHealthForSide(playingSide) : 0;
        damageProjectile = std::max(projectileData->damage, (0.1f + 0.05f * steps) * health);
        explosionDistance = projectileData->explosionRadius + explosionRadiusIncreasePerLevelForHelper * steps;
    } else {
        auto units = UnitsHolder::Instance();
        damageProjectile = projectileData->damage * (1 + (units ? units->damageIncreasePerLevel : 0) * steps);
        explosionDistance = UnitsHolder::GetExplosionDistanceByLevel(projectileData->explosionRadius, level);
    }
    explosionDistance *= Blasts::ClassicBotFactor(playingSide);
    if (playingSide != PlayingSide::Enemy || !Ravelok::BotConfig::GetConfig()->humanLikeBots) return;
    if (auto bot = HumanLikeBotController::Instance()) {
        const float forNewPlayers = std::min(bot->GetEarlyGameExplosionFactor(), 1.f);
        damageProjectile *= forNewPlayers;
        explosionDistance *= forNewPlayers * bot->GetExplosionRadiusMultiplier();
    }
}

void Projectile::Launch(Vec2 impulse) {
    rb = Get<RigidBody>();
    rb->SetGravityScale(projectileData->gravityScale);
    rb->SetDrag(projectileData->drag);
    rb->Push(impulse / std::max(projectileData->mass, 0.0001f));
    // The world moves in steps, each at the speed of its end. Half a step of gravity less at the start puts a body
    // without drag exactly on the arc that the aiming dots show and the bots reckon with.
    if (projectileData->drag < 0.0001f)
        rb->Push(Physics::World().gravity * (-0.5f * Time::PhysicsStep * projectileData->gravityScale));
    lastVelocity = rb->Velocity();
}

void Projectile::OnPhysicsStep() {
    if (rb && rb->Velocity().LengthSquared() > 0.01f) lastVelocity = rb->Velocity();
}

void Projectile::OnFrame() {
    if (!projectileData || detectedHit || HandleTimeoutBeforeDestroy()) return;
    if (!ignoreOutOfBounds && IsOutOfBounds()) {
        PlayEndEffects(false);
        return OnProjectileHit(false, false);
    }
    FollowWay();
    const LayerMask prizes = Layers::Mask({Layers::PowerUp}), walls = Layers::Mask({Layers::Shield, Layers::Portal});
    if (Fly() && !ignoreCollisionExplosion) GoAlongWay(PassesCastles() ? prizes : prizes | walls | castleMask);
}

bool Projectile::HandleTimeoutBeforeDestroy() {
    if (timeoutBeforeDestroy < 0 || PassesCastles()) return false;
    timeoutBeforeDestroyCurrent += Time::Delta();
    if (timeoutBeforeDestroyCurrent < timeoutBeforeDestroy) return false;
    OnProjectileHit(false, false);
    return true;
}

bool Projectile::IsOutOfBounds() const {
    constexpr float belowCastles = 20;
    if (UnitDestructionTestingGroundsRuntime::IsActive) return false;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return false;
    const Vec2 playerY = player->GetMinMaxY(), enemyY = enemy->GetMinMaxY();
    const Field field{player->GetMinMaxX(), enemy->GetMinMaxX(), std::min(playerY.x, enemyY.x),
                      std::max(playerY.y, enemyY.y)};
    return Place().Position().y < field.bottom - belowCastles || HasFlownAway(field);
}

bool Projectile::HasFlownAway(const Field& field) const {
    const float x = Place().Position().x, margin = 3 + randOffset;
    return x > field.Right() + margin || x < field.Left() - margin;
}

bool Projectile::HasPassed(float x) const {
    return playingSide == PlayingSide::Player ? Place().Position().x >= x : Place().Position().x <= x;
}

void Projectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    Start(EndFlight(isPortal));
    if (!hasHitcastle) return;
    if (auto feel = FeelController::Instance()) feel->PlayImpactFeedback(projectileData->impactFeedbackType);
    for (const auto& hit : Physics::AllInCircle(ProbePoint(), checkerDistance, castleMask))
        if (auto sway = hit->GetInParents<CastleSway>())
            return sway->SimulateImpactAt(ProbePoint(), projectileData->impactFeedbackType, lastVelocity);
}

// What it has left behind it in the air stays for a moment.
void Projectile::Vanish() {
    if (projectileVisual) projectileVisual->SetActive(false);
    for (const auto& trail : trailParticles)
        if (trail) trail->Stop();
    rb->SetType(RigidBody::Type::Kinematic);
    rb->SetVelocity({});
    rb->SetSpin(0);
    rb->SetGravityScale(0);
}

Routine Projectile::EndFlight(bool isPortal) {
    if (std::exchange(destroyed, true)) co_return;
    PlayEndEffects(isPortal);
    detectedHit = true;
    Vanish();
    if (secondsToLinger > 0) co_await Seconds(secondsToLinger);
    co_await LeaveBattle();
}

Routine Projectile::LeaveBattle() {
    ShotsInAir::End(Object());
    co_await Seconds(timeBeforeDestroy);
    Destroy(Ref(Object()));
}

void Projectile::PlayEndEffects(bool isPortal) {
    if (particleTrailTrans) particleTrailTrans->SetParent(Object());
    if (isPortal) {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::magicPinkExplosion, portalEntryVfxPos.value_or(ProbePoint()));
    } else {
        ShowExplosion();
    }
    ShotSounds::PlayEnd(*projectileData);
}

void Projectile::ShowExplosion() const { Blasts::ShowExplosion(*projectileData, ProbePoint()); }

// What a shot can carry.

void Projectile::ApplyBuff(std::shared_ptr<Material> ProjectileController::*material, float scale) {
    if (projectileVisual) {
        Transform& visual = projectileVisual->transform;
        visual.SetLocalScale(visual.LocalScale() * scale);
    }
    if (auto controller = ProjectileController::Instance())
        for (const auto& sprite : Object()->GetAllInChildren<SpriteRenderer>(SceneObject::Inactive::Included))
            sprite->material = (*controller).*material;
}

void Projectile::SetDoubleDamage() {
    if (currentBoostEffect == BoostEffect::ADRENALIN) return;
    currentBoostEffect = BoostEffect::DAMAGE;
    damageProjectile *= 2;
    ApplyBuff(&ProjectileController::damageBuffProjectileMaterial, 1.2f);
}

void Projectile::SetExplosionDamage() {
    if (currentBoostEffect == BoostEffect::ADRENALIN) return;
    currentBoostEffect = BoostEffect::EXPLOSION;
    explosionDistance *= 1.5f;
    ApplyBuff(&ProjectileController::explosionBuffProjectileMaterial, 1.6f);
}

void Projectile::SetAdrenalinEffect(int buffLevel) {
    const AdrenalinBuff buff(buffLevel);
    damageProjectile *= buff.damage;
    explosionDistance *= buff.radius;
    bottomCastleDmgMultiplier += buff.bottomDamage;
    currentBoostEffect = BoostEffect::ADRENALIN;
    ApplyBuff(&ProjectileController::adrenalinBuffProjectileMaterial, 1);
}

void Projectile::Duplicate(Ref<PowerUp> gate) {
    constexpr float apart = 5;
    const Vec2 velocity = rb->Velocity(), direction = velocity.Normalized();
    rb->SetVelocity(Turned(direction, apart) * velocity.Length());

    auto copy = Instantiate(projectileData->gObject, Place().Position())->Get<Projectile>();
    copy->OnCopied(*this);
    copy->Init(Turned(direction, -apart), velocity.Length() * std::max(projectileData->mass, 0.0001f), projectileData,
               level, playingSide);
    ShotsInAir::Ticket().Launch(copy->Object());
    if (gate) gate->AddAsPoweredUp(copy->Object());
}
