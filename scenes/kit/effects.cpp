#include "scenes/kit/effects.h"

#include "engine/base/class_state.h"
#include "engine/base/log.h"
#include "engine/data/assets.h"
#include "engine/data/curve_record.h"
#include "engine/draw/renderers.h"

namespace {

struct Effect {
    std::string name;
    std::vector<Emitter> emitters;
    static void Fields(auto& field) { field("name", &Effect::name)("emitters", &Effect::emitters); }
};
struct EffectList {
    std::vector<Effect> effects;
    static void Fields(auto& field) { field("effects", &EffectList::effects); }
};

const std::vector<Effect>& All() { return Assets<EffectList>::Keep("config/effects").effects; }

// Effects stand before all but the nearest things.
constexpr int sortingLayer = 5;

class RemoveWhenOver : public Component {
public:
    void OnLateFrame() override {
        if (!Get<ParticleSystem>()->IsAlive()) Destroy(Ref<SceneObject>(Object()));
    }
};

}  // namespace

std::vector<std::string> Effects::Names() {
    std::vector<std::string> names;
    for (const Effect& effect : All()) names.push_back(effect.name);
    return names;
}

Ref<SceneObject> Effects::Template(const std::string& name, const std::vector<Emitter>& emitters) {
    auto root = SceneObject::CreateTemplate(name);
    root->Add<ParticleSystem>()->emitter.duration = 0;
    int order = 0;
    for (const Emitter& emitter : emitters) {
        auto part = SceneObject::Create("Emitter", root);
        part->Add<ParticleSystem>()->emitter = emitter;
        auto renderer = part->Add<ParticleRenderer>();
        renderer->sortingLayer = sortingLayer;
        renderer->order = order++;
    }
    return root;
}

Ref<SceneObject> Effects::Template(const std::string& name) {
    for (const Effect& effect : All())
        if (effect.name == name) return Template(name, effect.emitters);
    Log::Error("No effect is called " + name);
    return Template(name, {});
}

Ref<ParticleSystem> Effects::Play(const std::string& name, Vec2 at, float scale) {
    static ClassState<std::map<std::string, Ref<SceneObject>>> templates;
    Ref<SceneObject>& original = (*templates)[name];
    if (!original) original = Template(name);
    auto effect = Instantiate(original, at);
    effect->transform.SetLocalScale({scale, scale, 1});
    effect->Get<ParticleSystem>()->Play();
    effect->Add<RemoveWhenOver>();
    return effect->Get<ParticleSystem>();
}
