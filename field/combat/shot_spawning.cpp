// How a shot leaves its unit: its sound, its spread, and one projectile after the other.
#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/battle/roster/vampire_unit.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/announced.h"
#include "field/combat/blasts.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shot_sounds.h"
#include "field/combat/shots/direct_laser_shot_projectile.h"
#include "field/combat/shots/joker_projectile_helper.h"
#include "field/combat/shots/laser_shooter_projectile.h"
#include "field/combat/shots/parachute_bomb_projectile.h"
#include "field/combat/units/agent.h"
#include "player/catalogue/unit_data.h"

namespace {

constexpr float confusedSpread = 10;
constexpr double beforePanBack = 0.15, beforePanBackAfterHealing = 0.35;

float DrawSpread(const ProjectileData& data, bool isConfused) {
    const float more = isConfused ? confusedSpread : 0;
    return Random::Range(data.minMaxAngleRandomness.x - more, data.minMaxAngleRandomness.y + more);
}

void PanBack(double delay) {
    auto battle = BattleController::Instance();
    if (battle && battle->CurrentSide() == PlayingSide::Player) battle->ShowPlayerCastleWithDelay(float(delay));
}

}  // namespace

struct ProjectileController::Shot {
    Vec2 from;
    float force;
    int level, side;
    std::shared_ptr<ProjectileData> data;
};

Ref<Projectile> ProjectileController::Spawn(const Shot& shot, Vec2 direction) {
    auto copy = Instantiate(shot.data->gObject, Vec3(shot.from));
    copy->name = shot.data->gObject->name;
    auto projectile = copy->Get<Projectile>();
    projectile->Init(direction, shot.force, shot.data, shot.level, shot.side);
    Blasts::Show(projectile->Object());
    return projectile;
}

// Light needs no gun barrel, and no force.
void ProjectileController::ShootDirectLaser(const Shot& shot, Vec2 direction) {
    auto copy = Instantiate(shot.data->gObject, Vec3(shot.from));
    copy->name = shot.data->gObject->name;
    auto laser = copy->Get<DirectLaserShotProjectile>();
    laser->Init(direction, 0, shot.data, shot.level, shot.side, 0, 0);
    Blasts::Show(laser->targetHolder);
}

void ProjectileController::ShootDrone(const Shot& shot, Vec2 direction, BoostEffect boost, const Ref<Agent>& agent,
                                      std::optional<Vec3> botTarget) {
    auto copy = Instantiate(shot.data->gObject, Vec3(shot.from));
    copy->name = shot.data->gObject->name;
    auto drone = copy->Get<LaserShooterProjectile>();
    drone->Init(direction, shot.force, shot.data, shot.level);
    if (botTarget) drone->SetBotTargetX(botTarget->x);
    if (boost == BoostEffect::ADRENALIN && agent) drone->SetAdrenalinEffect(agent->adrenalinBuffLevel);
    Blasts::Show(copy);
}

bool ProjectileController::HandleSpecificUnitEffects(const Shot& shot, Vec2 direction, bool isConfused,
                                                     BoostEffect boost, Ref<Agent> agent,
                                                     std::optional<Vec3> botTarget) {
    const std::string& name = shot.data->projectileName;
    if (name == "DirectLaser") {
        ShootDirectLaser(shot, direction);
    } else if (name == "Pyro" && agent) {
        const bool isBoosted = boost == BoostEffect::ADRENALIN;
        agent->ShootFlamethrower(direction, shot.data, isBoosted ? boost : BoostEffect::NONE,
                                 isBoosted ? agent->adrenalinBuffLevel : 0);
    } else if (name == "LaserMan") {
        ShootDrone(shot, Blasts::Turned(direction, DrawSpread(*shot.data, isConfused)), boost, agent, botTarget);
    } else {
        return false;
    }
    PanBack(beforePanBack);
    return true;
}

// Its shot heals once.
static void MarkVampire(PlayingSide side) {
    auto units = UnitsController::Instance();
    if (!units) return;
    for (const auto& unit : side == PlayingSide::Player ? units->playerUnits : units->enemyUnits) {
        auto vampire = unit && unit->unitData->cardID == "Vampire" ? unit->Get<VampireUnit>() : nullptr;
        if (!vampire) continue;
        vampire->triggeredShot = true;
        return;
    }
}

Routine ProjectileController::InstantiateProj(int amount, Vec2 spawnPos, Vec2 dir, float force, int projectileLevel,
                                              std::shared_ptr<ProjectileData> _projectileData, bool triggerConfusion,
                                              bool isComingFromPortal, BoostEffect boostEffect,
                                              Ref<Agent> shootingAgent, std::optional<Vec3> botTargetPos) {
    Announced announced(amount);
    if (isComingFromPortal) {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::magicPinkExplosion, spawnPos, {});
    } else if (_projectileData) {
        projectileData = _projectileData;
    }
    const auto data = _projectileData ? _projectileData : projectileData;
    const std::string name = data->projectileName;
    ShotSounds::PlayShot(name);
    const Shot shot{spawnPos, force, projectileLevel, shootingAgent ? int(shootingAgent->playingSide) : -1, data};
    if (HandleSpecificUnitEffects(shot, dir, triggerConfusion, boostEffect, shootingAgent, botTargetPos)) {
        announced.HandOver();
        co_return;
    }

    // Barrager's balls leave all at once, as a fan.
    if (name == "Barrager Ball" && !isComingFromPortal) {
        constexpr int toEachSide = 3;
        constexpr float apart = 4;
        for (int i = -toEachSide; i <= toEachSide; ++i) {
            const float factor = triggerConfusion ? Random::Range(1.f, 2.f) : 1;
            Spawn(shot, Blasts::Turned(dir, factor * apart * float(i)));
            announced.Take();
        }
        co_return;
    }

    auto battle = BattleController::Instance();
    if (battle) battle->canEndShot = false;
    if (battle && name == "Vampire") MarkVampire(battle->CurrentSide());
    for (int i = 0; i < amount; ++i) {
        ShotSounds::PlayLaunch(name);
        auto projectile = Spawn(shot, Blasts::Turned(dir, DrawSpread(*data, triggerConfusion)));
        announced.Take();
        if (shootingAgent) shootingAgent->ShowShotRecoil(data->amount == 1 ? 0 : data->timeBetweenSpawn);
        if (name == "Crow") projectile->TriggerCrow(i);
        if (auto joker = projectile->Get<JokerProjectileHelper>())
            joker->SetProjectile(amount == 3 ? 1 : amount == 5 ? 2 : 0);
        if (boostEffect == BoostEffect::ADRENALIN && shootingAgent)
            projectile->SetAdrenalinEffect(shootingAgent->adrenalinBuffLevel);
        if (boostEffect == BoostEffect::EXPLOSION) projectile->SetExplosionDamage();
        if (boostEffect == BoostEffect::DAMAGE) projectile->SetDoubleDamage();
        if (data->timeBetweenSpawn > 0) co_await Seconds(data->timeBetweenSpawn);
    }
    auto units = UnitsController::Instance();
    const bool hasHealed = name == "Vampire" && battle && units && units->VampireHealUnits(battle->CurrentSide());
    PanBack(hasHealed ? beforePanBackAfterHealing : beforePanBack);
}

Routine ProjectileController::InstantiateProjHelper(int amount, Ref<SceneObject> spawnPosObj, Vec2 dir, float force,
                                                    int projectileLevel, int playingSide,
                                                    std::shared_ptr<ProjectileData> data,
                                                    std::shared_ptr<HelperItemSO> helperItemSO,
                                                    std::optional<Vec3> targetPos) {
    Announced announced(amount);
    co_await Seconds(0.4f);
    SoundController::Play(SoundType::ImpulseSpell);
    for (int i = 0; i < amount && spawnPosObj; ++i) {
        const Shot shot{spawnPosObj->transform.Position().XY(), force, projectileLevel, playingSide, data};
        auto projectile = Spawn(shot, Blasts::Turned(dir, DrawSpread(*data, false)));
        projectile->helperItemSO = helperItemSO;
        if (auto bomb = projectile->Get<ParachuteBombProjectile>(); bomb && targetPos) bomb->targetPosition = targetPos;
        announced.Take();
        co_await Seconds(data->timeBetweenSpawn);
    }
}
