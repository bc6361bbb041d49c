/*
 * Plays effects from lists of reusable objects, one list per type, and loads a type's template
 * when it is first needed. A play first tries to get an object at once, idle or newly copied from
 * a loaded template; failing that, it waits for the load and shows the effect afterwards. The
 * records keep the load's handle and flags, one map the templates to copy, another the copies.
 * InitializeInstances has to run before any play, as it fills the maps that the others look types
 * up in.
 */
#include "field/battlefield/effect_pool.h"

#include "engine/data/assets.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/projectiles_particles_controller.h"

template <class Pool, class Type>
void EffectPool<Pool, Type>::OnWoken() {
    // The instance is static per pool class, so the two classes don't shut each other out; a
    // second pool of the same class removes its own object.
    if (_instance) return Destroy(Ref<SceneObject>(Object()));
    _instance = static_cast<Pool*>(this);
    Scene::KeepThroughLoads(Object());
}

template <class Pool, class Type>
void EffectPool<Pool, Type>::OnDestroyed() {
    if (isInitialized) ReleaseAllParticles();
}

template <class Pool, class Type>
void EffectPool<Pool, Type>::InitializeInstances() {
    _particleDataMap.clear();
    _pools.clear();
    _prefabs.clear();
    isInitialized = true;
    for (Record& record : particles) {
        if (_particleDataMap.contains(record.type)) {
            Log::Warning(Format(DuplicateMessage(), NameOf(record.type), Object()->name));
            continue;
        }
        // Points into the particles vector, so adding or removing records later would leave these
        // pointers dangling until InitializeInstances runs again.
        _particleDataMap[record.type] = &record;
        // Indexing creates an empty list, which marks the type as known: lookups fail for a type
        // without one.
        _pools[record.type];
    }
}

template <class Pool, class Type>
void EffectPool<Pool, Type>::Play(Order order) {
    Ref<ParticleSystem> effect;
    if (TryGetParticle(order.type, effect)) {
        Show(effect, order);
        return;
    }
    Log::Info(Format("Particle type {0} not loaded yet. Attempting async load...", NameOf(order.type)));
    PlayLater(order);
}

template <class Pool, class Type>
Task<> EffectPool<Pool, Type>::PlayLater(Order order) {
    Ref<ParticleSystem> effect = co_await GetParticleInstanceAsync(order.type);
    if (effect)
        co_await Show(effect, order);
    else
        Log::Error(Format("Failed to get particle instance for type: {0}", NameOf(order.type)));
}

// An effect that was turned or stretched for its last play begins as its template again.
template <class Pool, class Type>
Task<> EffectPool<Pool, Type>::Show(Ref<ParticleSystem> effect, const Order& order) {
    // Needs the type's entry in the map. Make copies from that same entry, and ReleaseParticle
    // drops copies and entry together.
    const Transform& original = _prefabs.at(order.type)->Place();
    Transform& place = effect->Place();
    place.SetPosition(order.position);
    place.SetLocalRotation(original.LocalRotation());
    // A zero direction means none was asked for, and the template's rotation stays.
    if (order.forward != Vec3()) place.SetUp(order.forward);
    // Compares the squared length, so a scale shorter than 0.00001 also counts as none.
    bool hasScale = Dot(order.scale, order.scale) >= 1e-10f;
    place.SetLocalScale(hasScale ? order.scale : original.LocalScale());
    return Run(effect);
}

// Gives true once the type's template is loaded. Callers that come at the same time share one load
// through the flags in the record.
template <class Pool, class Type>
Task<bool> EffectPool<Pool, Type>::LoadParticlePrefabAsync(Type type) {
    auto found = _particleDataMap.find(type);
    if (found == _particleDataMap.end()) {
        Log::Error(Format(UnknownMessage(), NameOf(type)));
        co_return false;
    }
    Record& record = *found->second;
    if (record.isLoaded && record.particlePrefab) {
        // InitializeInstances empties the map while the record keeps its template, so the entry
        // may have to be put back.
        _prefabs.try_emplace(type, record.particlePrefab);
        co_return true;
    }
    if (record.isLoading) {
        // A second caller waits for the load under way instead of starting another, then reports
        // how that one ended.
        co_await Until([&record] { return !record.isLoading; });
        co_return record.isLoaded&& record.particlePrefab;
    }
    if (record.particleAssetReference.empty()) {
        Log::Error(Format("Particle asset reference is null for type {0}", NameOf(type)));
        co_return false;
    }
    // Set before the first wait, so that whoever comes during the load sees it.
    record.isLoading = true;
    try {
        record.loadHandle = co_await Assets<EffectTemplate>::LoadLater(record.particleAssetReference);
        record.isLoaded = record.loadHandle != nullptr;
        if (record.isLoaded) {
            Ref<SceneObject> loaded = record.loadHandle->object;
            // An object without a particle system leaves this null though the record counts as
            // loaded; GetParticleInstanceAsync checks for that before copying.
            record.particlePrefab = loaded ? loaded->Get<ParticleSystem>() : nullptr;
            _prefabs[type] = record.particlePrefab;
            Log::Info(Format("Successfully loaded particle prefab for type: {0}", NameOf(type)));
        } else {
            Log::Error(Format("Failed to load particle prefab for type: {0}, Error: {1}", NameOf(type),
                              "nothing is called " + record.particleAssetReference));
        }
    } catch (const std::exception& e) {
        Log::Error(Format("Exception while loading particle prefab for type {0}: {1}", NameOf(type), e.what()));
    }
    // Reached after a caught exception too. Left at true, it would keep later callers for this
    // type waiting.
    record.isLoading = false;
    co_return record.isLoaded;
}

template <class Pool, class Type>
Ref<ParticleSystem> EffectPool<Pool, Type>::FindIdle(const std::vector<Ref<ParticleSystem>>& pool) const {
    for (const Ref<ParticleSystem>& effect : pool)
        if (effect && IsIdle(*effect)) return effect;
    return nullptr;
}

// Gets an effect without waiting: an idle copy if there is one, else a new copy if the template is
// there. False sends Play on to the loading path.
template <class Pool, class Type>
bool EffectPool<Pool, Type>::TryGetParticle(Type type, Ref<ParticleSystem>& effect) {
    effect = nullptr;
    auto pool = _pools.find(type);
    if (pool == _pools.end()) return false;
    effect = FindIdle(pool->second);
    if (effect) return true;
    auto prefab = _prefabs.find(type);
    if (prefab != _prefabs.end() && prefab->second) effect = Make(type);
    return bool(effect);
}

template <class Pool, class Type>
Task<Ref<ParticleSystem>> EffectPool<Pool, Type>::GetParticleInstanceAsync(Type type) {
    Ref<ParticleSystem> effect;
    if (!isInitialized) {
        Log::Error("Pools not initialized");
        co_return nullptr;
    }
    if (!_pools.contains(type)) {
        Log::Error(Format("No pool found for particle type: {0}", NameOf(type)));
        co_return nullptr;
    }
    // Tried here as well because the async plays come straight to this path, without the attempt
    // made in Play.
    if (TryGetParticle(type, effect)) co_return effect;
    if (!co_await LoadParticlePrefabAsync(type)) {
        Log::Error(Format("Failed to load particle prefab for type: {0}", NameOf(type)));
        co_return nullptr;
    }
    if (!_prefabs[type]) {
        Log::Error(Format("Prefab is null for type: {0}", NameOf(type)));
        co_return nullptr;
    }
    co_return Make(type);
}

template <class Pool, class Type>
Ref<ParticleSystem> EffectPool<Pool, Type>::Make(Type type) {
    Ref<ParticleSystem> effect = Instantiate(_prefabs.at(type), Ref<SceneObject>(Object()));
    // Must not start by itself: Show places, turns and scales it first, and Run starts it.
    effect->playsWhenEnabled = false;
    effect->emitter.staysInWorld = true;
    Prepare(*effect);
    // The list has no upper limit. When all copies of a type are busy another is added, and it
    // stays for later plays.
    _pools[type].push_back(effect);
    return effect;
}

template <class Pool, class Type>
Task<> EffectPool<Pool, Type>::PreloadParticleAsync(Type type) {
    co_await LoadParticlePrefabAsync(type);
}

template <class Pool, class Type>
Task<> EffectPool<Pool, Type>::PreloadAllParticlesAsync() {
    std::vector<Task<bool>> loads;
    for (const auto& [type, record] : _particleDataMap) loads.push_back(LoadParticlePrefabAsync(type));
    // All loads are asked for before the first is awaited, so none has to wait its turn in the
    // list.
    for (auto& load : loads) co_await load;
}

template <class Pool, class Type>
bool EffectPool<Pool, Type>::IsParticleLoaded(Type type) const {
    auto found = _particleDataMap.find(type);
    return found != _particleDataMap.end() && found->second->isLoaded;
}

template <class Pool, class Type>
void EffectPool<Pool, Type>::ReleaseParticle(Type type) {
    auto found = _particleDataMap.find(type);
    if (found == _particleDataMap.end()) return;
    for (const Ref<ParticleSystem>& effect : _pools[type])
        if (effect) Destroy(Ref<SceneObject>(effect->Object()));
    // Only emptied, not erased: without its list the type would be unknown to the next play.
    _pools[type].clear();
    Record& record = *found->second;
    // EffectTemplate destroys its object when the last holder lets go, so the references to the
    // prefab are dropped along with the handle.
    record.loadHandle = nullptr;
    record.particlePrefab = nullptr;
    record.isLoading = record.isLoaded = false;
    _prefabs.erase(type);
}

template <class Pool, class Type>
void EffectPool<Pool, Type>::ReleaseAllParticles() {
    for (const auto& [type, record] : _particleDataMap) ReleaseParticle(type);
}

// The template bodies stand in this source file, so each pool class has to be instantiated here;
// without that, code using it would not link.
template class EffectPool<ParticlesController, ParticleEnums>;
template class EffectPool<ProjectilesParticlesController, ProjectileParticleEnums>;
