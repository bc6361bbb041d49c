// Where every shot begins, whoever aimed it.
#include "core/sound_players/sound_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shot_sounds.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/parachute_bomb_projectile.h"
#include "field/combat/units/agent.h"

Routine ProjectileController::InstantiateProj(Shot shot) {
    if (shot.isComingFromPortal)
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::magicPinkExplosion, shot.from, {});
    ShotSounds::PlayShot(*shot.data);
    const auto volley = Shots::MakeVolley(std::move(shot));
    co_await volley->Fire();
}

Routine ProjectileController::InstantiateProjHelper(Shot shot, Ref<SceneObject> muzzle,
                                                    std::shared_ptr<HelperItemSO> helperItemSO) {
    ShotsInAir::Ticket ticket(shot.amount);
    co_await Seconds(0.4f);
    SoundController::Play(SoundType::ImpulseSpell);
    for (int i = 0; i < shot.amount && muzzle; ++i) {
        shot.from = muzzle->transform.Position().XY();
        auto projectile = shot.Launch(shot.Strayed(), ticket);
        projectile->helperItemSO = helperItemSO;
        if (auto bomb = projectile->Get<ParachuteBombProjectile>()) bomb->targetPosition = shot.target;
        co_await Seconds(shot.data->timeBetweenSpawn);
    }
}
