#include "field/combat/volley.h"

#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/combat/projectile.h"
#include "field/combat/shot_sounds.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/confusion.h"
#include "player/catalogue/unit_data.h"

Shot Shot::By(const Ref<Agent>& agent) {
    auto confusion = agent->Get<Confusion>();
    Shot shot{.data = agent->unitData->projectileData,
              .amount = agent->unitData->projectileData->amount,
              .level = agent->level,
              .side = agent->playingSide,
              .isConfused = bool(confusion),
              .boost = agent->adrenalinBuffLevel > 0 ? BoostEffect::ADRENALIN : BoostEffect::NONE,
              .agent = agent};
    if (confusion) confusion->TriggerEndConfusion();
    return shot;
}

Vec2 Shot::Strayed() const {
    constexpr float seeingStars = 10;
    const float more = isConfused ? seeingStars : 0;
    return Turned(direction, Random::Range(data->minMaxAngleRandomness.x - more, data->minMaxAngleRandomness.y + more));
}

Ref<SceneObject> Shot::Copy() const {
    auto copy = Instantiate(data->gObject, Vec3(from));
    copy->name = data->gObject->name;
    return copy;
}

Ref<Projectile> Shot::Launch(Vec2 towards, ShotsInAir::Ticket& ticket) const {
    auto projectile = Copy()->Get<Projectile>();
    projectile->Init(towards, force, data, level, side);
    ticket.Launch(projectile->Object());
    return projectile;
}

Routine Volley::Fire() {
    for (int i = 0; i < shot.amount; ++i) {
        ShotSounds::PlayLaunch(*shot.data);
        auto projectile = shot.Launch(shot.Strayed(), ticket);
        if (shot.agent) shot.agent->ShowShotRecoil(shot.data->amount == 1 ? 0 : shot.data->timeBetweenSpawn);
        projectile->JoinVolley(i, shot.amount);
        if (shot.boost == BoostEffect::ADRENALIN && shot.agent)
            projectile->SetAdrenalinEffect(shot.agent->adrenalinBuffLevel);
        if (shot.boost == BoostEffect::EXPLOSION) projectile->SetExplosionDamage();
        if (shot.boost == BoostEffect::DAMAGE) projectile->SetDoubleDamage();
        if (shot.data->timeBetweenSpawn > 0) co_await Seconds(shot.data->timeBetweenSpawn);
    }
    PanBack();
}

void Volley::PanBack() {
    const float delay = OnFired();
    auto battle = BattleController::Instance();
    if (battle && battle->CurrentSide() == PlayingSide::Player) battle->ShowPlayerCastleWithDelay(delay);
}
