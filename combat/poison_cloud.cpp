#include "combat/poison_cloud.h"

#include "combat/agent.h"
#include "engine/motion/transform_tweens.h"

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
