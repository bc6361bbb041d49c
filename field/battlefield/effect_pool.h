#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"
#include "engine/object/task.h"
#include "engine/particles/particle_system.h"

// An effect as it is loaded: a template whose particle systems throw what is seen. The scenes say how one is made, in
// Assets<EffectTemplate>::loader. It goes when the last who loaded it lets go.
struct EffectTemplate {
    Ref<SceneObject> object;

    explicit EffectTemplate(Ref<SceneObject> object) : object(object) {}
    EffectTemplate(const EffectTemplate&) = delete;
    ~EffectTemplate() {
        if (object) Destroy(object);
    }
};

// One kind of effect that a pool can play, and what is loaded of it.
template <class Type>
struct EffectRecord {
    Type type{};
    std::string particleAssetReference;  // by which the template is loaded
    Ref<ParticleSystem> particlePrefab;
    std::shared_ptr<EffectTemplate> loadHandle;
    bool isLoading = false, isLoaded = false;
};

// Plays effects of many kinds and uses their objects again and again. What an effect is made of is loaded when it is
// first played, or before. There is one pool of each class, which lives as long as the game.
//
// A failed play is logged and nothing is seen; whoever asked for it needn't care.
template <class Pool, class Type>
class EffectPool : public Component {
public:
    using Record = EffectRecord<Type>;
    std::vector<Record> particles;  // set by the scene

    static Ref<Pool> Instance() { return _instance; }

    // A scale of zero is the effect's own.
    void PlayParticle(Type type, Vec3 position, Vec3 scale = {}) { Play({type, position, {}, scale}); }
    // The effect is turned: what it throws upwards flies along `forward`.
    void PlayParticleForward(Type type, Vec3 position, Vec3 forward, Vec3 scale = {}) {
        Play({type, position, forward, scale});
    }
    Task<> PlayParticleAsync(Type type, Vec3 position, Vec3 scale = {}) {
        return PlayLater({type, position, {}, scale});
    }
    Task<> PlayParticleForwardAsync(Type type, Vec3 position, Vec3 forward, Vec3 scale = {}) {
        return PlayLater({type, position, forward, scale});
    }

    Task<> PreloadParticleAsync(Type type);
    Task<> PreloadAllParticlesAsync();
    bool IsParticleLoaded(Type type) const;
    // Destroys all that was made of the kind. The next play loads it again.
    void ReleaseParticle(Type type);
    void ReleaseAllParticles();

    void InitializeInstances();
    void OnWoken() override;
    void OnStarted() override { InitializeInstances(); }
    void OnDestroyed() override;

protected:
    struct Order {
        Type type;
        Vec3 position, forward, scale;
    };

    virtual const char* DuplicateMessage() const { return "Duplicate particle type {0} on {1}."; }
    virtual const char* UnknownMessage() const { return "Particle type {0} not found in particle data map."; }
    virtual bool IsIdle(const ParticleSystem& effect) const { return !effect.IsAlive(); }
    virtual void Prepare(ParticleSystem& effect) { effect.Object()->SetActive(true); }
    // Until when the effect counts as played.
    virtual Task<> Run(Ref<ParticleSystem> effect) {
        effect->Play();
        co_return;
    }

private:
    void Play(Order order);
    Task<> PlayLater(Order order);
    Task<> Show(Ref<ParticleSystem> effect, const Order& order);
    Task<bool> LoadParticlePrefabAsync(Type type);
    bool TryGetParticle(Type type, Ref<ParticleSystem>& effect);
    Task<Ref<ParticleSystem>> GetParticleInstanceAsync(Type type);
    Ref<ParticleSystem> FindIdle(const std::vector<Ref<ParticleSystem>>& pool) const;
    Ref<ParticleSystem> Make(Type type);

    static inline Ref<Pool> _instance;
    bool isInitialized = false;
    std::map<Type, Record*> _particleDataMap;
    std::map<Type, std::vector<Ref<ParticleSystem>>> _pools;
    std::map<Type, Ref<ParticleSystem>> _prefabs;
};
