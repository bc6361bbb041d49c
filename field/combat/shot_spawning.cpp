// Where every shot begins, whoever aimed it.
#include "core/sound_players/sound_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shot_sounds.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/parachute_bomb_projectile.h"
#include "field/combat/units/agent.h"

Routine ProjectileController::InstantiateProj(int amount, Vec2 spawnPos, Vec2 dir, float force, int projectileLevel,
                                              std::shared_ptr<ProjectileData> _projectileData, bool triggerConfusion,
                                              bool isComingFromPortal, BoostEffect boostEffect,
                                              Ref<Agent> shootingAgent, std::optional<Vec3> botTargetPos) {
    if (isComingFromPortal) {
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::magicPinkExplosion, spawnPos, {});
    } else if (_projectileData) {
        projectileData = _projectileData;
    }
    const auto data = _projectileData ? _projectileData : projectileData;
    const int side = shootingAgent ? int(shootingAgent->playingSide) : -1;
    const auto volley = Shots::MakeVolley({data, amount, spawnPos, dir, force, projectileLevel, side, triggerConfusion,
                                           isComingFromPortal, boostEffect, shootingAgent, botTargetPos});
    ShotSounds::PlayShot(*data);
    co_await volley->Fire();
}

Routine ProjectileController::InstantiateProjHelper(int amount, Ref<SceneObject> spawnPosObj, Vec2 dir, float force,
                                                    int projectileLevel, int playingSide,
                                                    std::shared_ptr<ProjectileData> data,
                                                    std::shared_ptr<HelperItemSO> helperItemSO,
                                                    std::optional<Vec3> targetPos) {
    ShotsInAir::Ticket ticket(amount);
    co_await Seconds(0.4f);
    SoundController::Play(SoundType::ImpulseSpell);
    for (int i = 0; i < amount && spawnPosObj; ++i) {
        const Shot shot{data, amount, spawnPosObj->transform.Position().XY(), dir, force, projectileLevel, playingSide};
        auto projectile = shot.Launch(shot.Strayed(), ticket);
        projectile->helperItemSO = helperItemSO;
        if (auto bomb = projectile->Get<ParachuteBombProjectile>(); bomb && targetPos) bomb->targetPosition = targetPos;
        co_await Seconds(data->timeBetweenSpawn);
    }
}
