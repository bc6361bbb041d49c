#pragma once
#include <map>
#include <vector>

#include "core/persistent_singleton.h"
#include "engine/base/enum_names.h"

// The weather of an arena, and of a battle's end.
enum class EnviromentalEffectType {
    none,
    wind1,
    wind2,
    windAndLeaves,
    leaves1,
    leaves2,
    windAndSnow,
    windDesert,
    vulcano,
    graveyard,
    rainHard,
    rainNormal,
    steampunk,
    space,
    carnival,
    sakura,
    aurora,
    beach,
    tulips,
    vulcano2,
    confetti,
    storm,
};
constexpr EnviromentalEffectType LastNamed(EnviromentalEffectType) { return EnviromentalEffectType::storm; }

// A kind of weather and the template of its particle systems.
struct EnviromentalEffectsHolder {
    EnviromentalEffectType effectType{};
    Ref<SceneObject> holder;
};

// Lets it snow before the camera, or rain, or leaves fly: one kind of weather at a time. It lives as long as the game.
class EnviromentalEffectsController : public PersistentSingleton<EnviromentalEffectsController> {
public:
    std::vector<EnviromentalEffectsHolder> enviromentalEffectsHolder;  // set by the scene

    void PlayEnviromentalEffect(EnviromentalEffectType type);
    void StopAllEffects();
    void SetPosition();
    void InitializeEffects();
    Ref<SceneObject> ActiveEffect() const { return activeEffect; }

    static constexpr int LateFrameOrder = 40;  // the camera has moved
    void OnLateFrame() override { SetPosition(); }

protected:
    void OnSingletonInit() override { InitializeEffects(); }

private:
    Ref<SceneObject> cameraTrans;
    std::map<EnviromentalEffectType, Ref<SceneObject>> _instances;
    Ref<SceneObject> activeEffect;
};
