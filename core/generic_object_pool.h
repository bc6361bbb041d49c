#pragma once
#include <concepts>
#include <queue>

#include "engine/object/scene_object.h"

// What a pool lends out hears of it.
class IPoolable {
public:
    virtual ~IPoolable() = default;
    virtual void onExitPool() = 0;
    virtual void onEnterPool() = 0;
};

// The base of pools: it makes copies beforehand, lends them out and takes them back, so that nothing has to be made in
// the midst of a battle. Whoever came back first goes first.
//
//     class Sparks : public GenericObjectPool<Spark> {};
//     …
//     Ref<Spark> spark = Sparks::instance->Get();
template <std::derived_from<IPoolable> T>
class GenericObjectPool : public Component {
public:
    static inline Ref<GenericObjectPool> instance;  // the one that woke last

    // Set by the scene.
    Ref<T> prefab;
    int numOfObjectsAtStart = 0;
    bool toggleSetActiveWhenEnteringExiting = true;  // copies sleep in the pool

    void OnWoken() override {
        instance = this;
        AddObjects(numOfObjectsAtStart);
    }

    void AddObjects(int count) {
        for (int i = 0; i < count; ++i) ReturnToPool(Instantiate(prefab, Ref<SceneObject>(Object())));
    }

    Ref<T> Get() {
        if (objects.empty()) AddObjects(1);
        Ref<T> copy = objects.front();
        if (toggleSetActiveWhenEnteringExiting) copy->Object()->SetActive(true);
        objects.pop();
        copy->onExitPool();
        return copy;
    }

    void ReturnToPool(const Ref<T>& copy) {
        if (toggleSetActiveWhenEnteringExiting) copy->Object()->SetActive(false);
        objects.push(copy);
        copy->onEnterPool();
    }

private:
    std::queue<Ref<T>> objects;
};
