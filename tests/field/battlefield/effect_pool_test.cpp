#include <algorithm>

#include "engine/data/assets.h"
#include "engine/draw/camera.h"
#include "field/battlefield/enviromental_effects_controller.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "tests/engine/object/world.h"

namespace {

// Effects of one particle that lives for half a second.
class EffectPools : public WorldTest {
protected:
    EffectPools() {
        loads = 0;
        Assets<EffectTemplate>::loader = [](const std::string& name) -> std::shared_ptr<EffectTemplate> {
            if (name == "missing") return nullptr;
            ++loads;
            auto effect = SceneObject::CreateTemplate(name);
            effect->transform.SetLocalScale({3, 3, 3});
            Emitter& emitter = effect->Add<ParticleSystem>()->emitter;
            emitter.duration = 0.1f;
            emitter.life = {0.5f, 0.5f};
            emitter.bursts = {{0, 1}};
            return std::make_shared<EffectTemplate>(effect);
        };
    }

    template <class Pool, class... Types>
    static Ref<Pool> MakePool(Types... types) {
        auto pool = SceneObject::Create("Pool")->Add<Pool>();
        (pool->particles.push_back({types, std::string(NameOf(types))}), ...);
        return pool;
    }
    static std::vector<Ref<SceneObject>> Effects(const Component& pool) { return pool.Object()->Children(); }

    static inline int loads;
};

using Pool = ParticlesController;
using HitPool = ProjectilesParticlesController;

TEST_F(EffectPools, LoadOnceAndUseTheirEffectsAgain) {
    auto pool = MakePool<Pool>(ParticleEnums::legHit);
    Frames(1);
    for (float x : {1.f, 2.f}) pool->PlayParticle(ParticleEnums::legHit, {x, 0});
    EXPECT_FALSE(pool->IsParticleLoaded(ParticleEnums::legHit));
    Frames(4);
    ASSERT_EQ(Effects(*pool).size(), 2u);
    EXPECT_EQ(loads, 1);

    Frames(64);
    pool->PlayParticle(ParticleEnums::legHit, {3, 0});
    ASSERT_EQ(Effects(*pool).size(), 2u);
    EXPECT_EQ(Effects(*pool)[0]->transform.Position(), Vec3(3, 0));

    pool->ReleaseParticle(ParticleEnums::legHit);
    EXPECT_TRUE(Effects(*pool).empty());
    pool->PlayParticle(ParticleEnums::legHit, {});
    Frames(4);
    EXPECT_EQ(loads, 2);
}

TEST_F(EffectPools, PlaceTheirEffectsAnewForEachPlay) {
    auto pool = MakePool<Pool>(ParticleEnums::buildDust);
    Frames(1);
    pool->PreloadAllParticlesAsync();
    Frames(4);
    pool->PlayParticleForward(ParticleEnums::buildDust, {}, {1, 0}, {2, 2, 2});
    const Transform& place = Effects(*pool).at(0)->transform;
    EXPECT_NEAR(place.Up().x, 1, 1e-5);
    EXPECT_EQ(place.LocalScale(), Vec3(2, 2, 2));

    Frames(64);
    pool->PlayParticle(ParticleEnums::buildDust, {});
    EXPECT_NEAR(place.Up().y, 1, 1e-5);
    EXPECT_EQ(place.LocalScale(), Vec3(3, 3, 3));  // its template's own
}

TEST_F(EffectPools, HideHitsAfterTwoSeconds) {
    auto pool = MakePool<HitPool>(ProjectileParticleEnums::pirate);
    Frames(1);
    auto played = pool->PlayParticleAsync(ProjectileParticleEnums::pirate, {});
    Frames(64);
    EXPECT_TRUE(Effects(*pool).at(0)->IsActive());
    // The first one is still on: another is made for the next hit, and each is hidden in its own time.
    pool->PlayParticle(ProjectileParticleEnums::pirate, {});
    ASSERT_EQ(Effects(*pool).size(), 2u);
    Frames(70);
    EXPECT_TRUE(played.IsDone());
    EXPECT_FALSE(Effects(*pool)[0]->IsActive());
    EXPECT_TRUE(Effects(*pool)[1]->IsActive());
    pool->PlayParticle(ProjectileParticleEnums::pirate, {});
    EXPECT_EQ(Effects(*pool).size(), 2u);
}

TEST_F(EffectPools, LiveThroughChangesOfScene) {
    Scene::Define("Match", {[] { MakePool<Pool>(ParticleEnums::legHit); }});
    Scene::Load("Match");
    Frames(10);
    auto first = Pool::Instance();
    ASSERT_TRUE(first);
    first->PreloadAllParticlesAsync();
    Frames(4);
    Scene::Load("Match");
    Frames(10);
    EXPECT_EQ(Pool::Instance(), first);
    EXPECT_TRUE(first->IsParticleLoaded(ParticleEnums::legHit));
    EXPECT_EQ(SceneObject::FindAll<Pool>().size(), 1u);
}

TEST_F(EffectPools, TellWhatTheyCannotPlay) {
    auto pool = MakePool<Pool>(ParticleEnums::legHit);
    pool->particles.push_back({ParticleEnums::healUp, "missing"});
    pool->particles.push_back({ParticleEnums::stoneHit, ""});
    pool->PlayParticle(ParticleEnums::legHit, {});
    Frames(1);
    for (auto type : {ParticleEnums::none, ParticleEnums::healUp, ParticleEnums::stoneHit})
        pool->PlayParticle(type, {});
    Frames(4);
    auto errors = TakeErrors();
    for (const char* text :
         {"Pools not initialized", "No pool found for particle type: none",
          "Failed to load particle prefab for type: healUp, Error: nothing is called missing",
          "Particle asset reference is null for type stoneHit", "Failed to get particle instance for type: healUp"})
        EXPECT_NE(std::find(errors.begin(), errors.end(), text), errors.end()) << text;
}

TEST(EffectNames, AreThoseOfTheCode) {
    EXPECT_EQ(NameOf(ParticleEnums::poisonIvyExplosion), "poisonIvyExplosion");
    EXPECT_EQ(int(ParticleEnums::fireworks10), 42);
    EXPECT_EQ(int(ParticleEnums::soulDeathEffect), 48);
    EXPECT_EQ(NameOf(ParticleEnums(29)), "");
    EXPECT_EQ(NameOf(ProjectileParticleEnums(32)), "pink_electric_explosion");
    EXPECT_EQ(NameOf(EnviromentalEffectType(19)), "vulcano2");
}

class Weather : public WorldTest {};

TEST_F(Weather, IsOneKindAtATimeAndFollowsTheCamera) {
    auto object = SceneObject::Create("Weather");
    object->SetActive(false);
    auto weather = object->Add<EnviromentalEffectsController>();
    for (auto type : {EnviromentalEffectType::sakura, EnviromentalEffectType::aurora, EnviromentalEffectType::sakura}) {
        auto effect = SceneObject::CreateTemplate("Effect");
        effect->Add<ParticleSystem>()->emitter.isLooping = true;
        effect->Get<ParticleSystem>()->emitter.rate = 100;
        weather->enviromentalEffectsHolder.push_back({type, effect});
    }
    object->SetActive(true);
    ASSERT_EQ(object->ChildCount(), 2);
    auto sakura = object->Child(0), aurora = object->Child(1);
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";

    weather->PlayEnviromentalEffect(EnviromentalEffectType::sakura);
    camera->Place().SetPosition({7, 2, -10});
    Frames(10);
    EXPECT_EQ(sakura->transform.Position(), Vec3(7, 2));
    EXPECT_GT(sakura->Get<ParticleSystem>()->Particles().size(), 5u);

    weather->PlayEnviromentalEffect(EnviromentalEffectType::aurora);
    EXPECT_TRUE(aurora->IsActive() && !sakura->IsActive());
    EXPECT_TRUE(sakura->Get<ParticleSystem>()->Particles().empty());
    weather->PlayEnviromentalEffect(EnviromentalEffectType::beach);
    EXPECT_FALSE(aurora->IsActive() || weather->ActiveEffect());
}

}  // namespace
