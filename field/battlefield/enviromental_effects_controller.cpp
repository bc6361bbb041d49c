/*
 * Keeps a switched-off copy of each weather template and shows one at a time. Playing a type stops
 * all the others, then wakes its copy, moves it to the main camera and starts its particle
 * systems. SetPosition runs again in each late frame, so the weather follows the camera.
 */
#include "field/battlefield/enviromental_effects_controller.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/particles/particle_system.h"

namespace {

std::vector<Ref<ParticleSystem>> SystemsOf(const Ref<SceneObject>& effect) {
    return effect->GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included);
}

}  // namespace

void EnviromentalEffectsController::InitializeEffects() {
    _instances.clear();
    for (const auto& [type, holder] : enviromentalEffectsHolder) {
        if (!holder || type == EnviromentalEffectType::none) continue;
        if (_instances.contains(type)) {
            Log::Warning(Format("Duplicate enviromental effect type {0} on {1}.", NameOf(type), Object()->name));
            continue;
        }
        auto effect = Instantiate(holder, Ref<SceneObject>(Object()));
        effect->SetActive(false);
        for (const auto& system : SystemsOf(effect)) {
            // Switching the copy on must not start it, since PlayEnviromentalEffect still has to
            // place it.
            system->playsWhenEnabled = false;
            system->emitter.staysInWorld = true;
        }
        _instances[type] = effect;
    }
}

void EnviromentalEffectsController::PlayEnviromentalEffect(EnviromentalEffectType type) {
    StopAllEffects();
    auto found = _instances.find(type);
    // The type none has no copy, nor has one without a template, so asking for them just ends the
    // current weather.
    if (found == _instances.end()) return;
    activeEffect = found->second;
    activeEffect->SetActive(true);
    SetPosition();
    for (const auto& system : SystemsOf(activeEffect)) system->Play();
}

void EnviromentalEffectsController::StopAllEffects() {
    for (const auto& [type, effect] : _instances) {
        for (const auto& system : SystemsOf(effect)) system->StopAndClear();
        effect->SetActive(false);
    }
    activeEffect = nullptr;
}

void EnviromentalEffectsController::SetPosition() {
    if (!activeEffect) return;
    if (!cameraTrans)
        if (auto camera = Camera::Main()) cameraTrans = camera->Object();
    // Takes only x and y, leaving out the camera's own depth.
    if (cameraTrans) activeEffect->transform.SetPosition(cameraTrans->transform.Position().XY());
}
