#include "field/combat/shots/poison_cloud.h"

#include "engine/motion/transform_tweens.h"
#include "field/battle/battle_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/projectile.h"
#include "field/combat/units/agent.h"

Ref<PoisonCloud> PoisonCloud::Leave(const Ref<SceneObject>& prefab, const Projectile& projectile, PlayingSide victim,
                                    bool hasHitCastle) {
    auto battle = BattleController::Instance();
    if (!battle) return nullptr;
    auto cloud = Instantiate(prefab, projectile.Place().Position())->Get<PoisonCloud>();
    cloud->enemyLayers = Layers::Mask({victim == PlayingSide::Player ? Layers::Player : Layers::Enemy});
    cloud->damagePerTick = projectile.damageProjectile;
    auto castle = battle->castles[size_t(victim)];
    if (hasHitCastle && castle) cloud->Object()->SetParent(castle->Object());
    battle->AddPoisonCloud(cloud, victim);
    return cloud;
}

void PoisonCloud::Tick() {
    for (const auto& hit : Physics::AllInCircle(Place().Position().XY(), radius, enemyLayers))
        if (auto agent = hit ? hit->Get<Agent>() : nullptr) agent->TakePoisonDamage(damagePerTick);
    if (--life <= 0) ScaleDownAndDestroy(3, Ease::InBack);
}

void PoisonCloud::ScaleDownAndDestroy(float duration, Ease ease) {
    Ref<SceneObject> cloud = Object();
    Tweens::Kill(cloud);
    Tweens::Scale(cloud, 0, duration).Eased(ease).OnComplete([cloud] { Destroy(cloud); });
}
