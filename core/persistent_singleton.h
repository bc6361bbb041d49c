#pragma once
#include "engine/object/component.h"
#include "engine/object/scene.h"

// The base of the few objects that live through all changes of scene. The first one stays;
// the copy that a scene brings along when it is loaded again removes itself.
template <class T>
class PersistentSingleton : public Component {
public:
    static Ref<T> Instance() {
        if (!instance) instance = SceneObject::Find<T>();
        return instance;
    }

    void OnWoken() override {
        if (instance && instance != static_cast<T*>(this)) return Destroy(Ref<SceneObject>(Object()));
        instance = static_cast<T*>(this);
        Scene::KeepThroughLoads(Object());
        OnSingletonInit();
    }

protected:
    virtual void OnSingletonInit() {}

private:
    static inline Ref<T> instance;
};
