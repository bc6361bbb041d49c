#include "field/combat/shots/flamethrower_pooling_controller.h"

#include "engine/base/log.h"
#include "engine/object/scene_object.h"

void FlamethrowerPoolingController::InitializePool() {
    if (std::exchange(initialized, true)) return;
    if (!flameGO) return Log::Error("[FlamePool] Missing flameGO prefab reference.");
    if (!poolParent) poolParent = Object();
    for (int i = 0; i < poolAmount; ++i) SpawnFlame();
}

Ref<SceneObject> FlamethrowerPoolingController::SpawnFlame() {
    auto flame = Instantiate(flameGO, poolParent);
    flame->name = flameGO->name + "_Pooled_" + std::to_string(flames.size());
    flame->SetActive(false);
    flames.push_back(flame);
    return flame;
}

Ref<SceneObject> FlamethrowerPoolingController::GetFlame() {
    InitializePool();
    for (const auto& flame : flames)
        if (flame && !flame->IsActive()) return flame;
    return allowExpand && flameGO ? SpawnFlame() : nullptr;
}

void FlamethrowerPoolingController::ReturnFlame(Ref<SceneObject> flame) {
    if (!flame) return;
    flame->SetActive(false);
    if (poolParent) flame->SetParent(poolParent, SceneObject::Keep::LocalPlace);
}

void FlamethrowerPoolingController::ResetPool() {
    for (const auto& flame : flames)
        if (flame) flame->SetActive(false);
}

bool FlamethrowerPoolingController::TakeBlast() {
    constexpr double apart = 0.11;
    if (Time::Now() < nextBlastTime) return false;
    nextBlastTime = Time::Now() + apart;
    return true;
}
