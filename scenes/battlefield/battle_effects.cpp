#include "scenes/battlefield/battle_effects.h"

#include "core/known_things.h"
#include "engine/data/assets.h"
#include "engine/data/curve_record.h"
#include "engine/draw/renderers.h"
#include "field/battlefield/enviromental_effects_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/combat/trail_controller.h"
#include "scenes/battlefield/sheets.h"
#include "scenes/kit/effects.h"

namespace {

struct Part : Emitter {
    std::vector<int> tints;  // which of the effect's colours its particles have: between these two
    static void Fields(auto& field) {
        Emitter::Fields(field);
        field("tints", &Part::tints);
    }
};

struct Effect {
    std::string name;
    std::vector<std::string> parts;
    std::vector<Color> colors;  // light, main, dark, and that of smoke
    float size = 1;
    std::string picture;            // for parts that throw something special
    std::vector<Emitter> emitters;  // in the place of parts
    static void Fields(auto& field) {
        field("name", &Effect::name)("parts", &Effect::parts, Known::EffectPart)("colors", &Effect::colors);
        field("size", &Effect::size);
        field("picture", &Effect::picture, Known::Picture)("emitters", &Effect::emitters);
    }
};

struct EffectBook {
    std::map<std::string, Part> parts;
    std::vector<Effect> effects;
    static void Fields(auto& field) {
        field("parts", &EffectBook::parts, Known::New(Known::EffectPart))("effects", &EffectBook::effects);
    }
};

void Stretch(Emitter::Span& span, float factor) { span = {span.low * factor, span.high * factor}; }

Emitter Fitted(const Part& part, const Effect& effect) {
    Emitter emitter = part;
    if (part.tints.size() == 2) {
        emitter.tintFrom = effect.colors.at(size_t(part.tints[0]));
        emitter.tintTo = effect.colors.at(size_t(part.tints[1]));
    }
    if (part.picture.empty()) emitter.picture = effect.picture;
    Stretch(emitter.size, effect.size);
    Stretch(emitter.speed, effect.size);
    emitter.radius *= effect.size;
    emitter.extent *= effect.size;
    emitter.offset *= effect.size;
    return emitter;
}

template <class Pool, class Type>
Ref<Pool> AddPool(const char* name) {
    auto pool = SceneObject::Create(name)->Add<Pool>();
    if (!pool) return nullptr;  // there is one already, from the last time that the scene was loaded
    for (int i = 0; i <= int(LastNamed(Type())); ++i)
        if (auto type = Type(i); !NameOf(type).empty()) pool->particles.push_back({type, std::string(NameOf(type))});
    return pool;
}

Ref<SceneObject> MakeSmokeTrail() {
    auto smoke = BattleEffects::Template("smokeTrail");
    if (!smoke) return nullptr;
    for (const auto& emitter : smoke->GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included))
        emitter->playsWhenEnabled = true;
    smoke->Add<TrailController>();
    return smoke;
}

void LayFogBehindTheGround(const SceneObject& weather) {
    for (const auto& system : weather.GetAllInChildren<ParticleSystem>(SceneObject::Inactive::Included))
        if (system->emitter.picture == "effects/fog")
            system->Get<ParticleRenderer>()->sortingLayer = Sheets::Scenery + 1;
}

}  // namespace

Ref<SceneObject> BattleEffects::Template(const std::string& name) {
    const EffectBook& book = Assets<EffectBook>::Keep("config/battle_effects");
    for (const Effect& effect : book.effects) {
        if (effect.name != name) continue;
        std::vector<Emitter> emitters = effect.emitters;
        for (const std::string& part : effect.parts)
            if (auto found = book.parts.find(part); found != book.parts.end())
                emitters.push_back(Fitted(found->second, effect));
        return Effects::Template(name, emitters);
    }
    Log::Error("No effect of the battle is called " + name);
    return nullptr;
}

void AddBattleEffects() {
    Assets<EffectTemplate>::loader = [](const std::string& name) {
        Ref<SceneObject> made = BattleEffects::Template(name);
        return made ? std::make_shared<EffectTemplate>(made) : nullptr;
    };
    if (auto pool = AddPool<ParticlesController, ParticleEnums>("Particles")) pool->smokeParticle = MakeSmokeTrail();
    AddPool<ProjectilesParticlesController, ProjectileParticleEnums>("ProjectileParticles");

    auto object = SceneObject::Create("Weather");
    object->SetActive(false);
    auto weather = object->Add<EnviromentalEffectsController>();
    for (int i = 1; i <= int(LastNamed(EnviromentalEffectType())); ++i) {
        auto type = EnviromentalEffectType(i);
        auto effect = BattleEffects::Template("weather/" + std::string(NameOf(type)));
        if (effect) LayFogBehindTheGround(*effect);
        weather->enviromentalEffectsHolder.push_back({type, effect});
    }
    object->SetActive(true);
}
