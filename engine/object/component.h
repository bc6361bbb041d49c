#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/component_type.h"
#include "engine/object/event.h"
#include "engine/object/ref.h"
#include "engine/object/routine.h"
#include "engine/object/time.h"
#include "engine/object/waits.h"

class SceneObject;
class Transform;

// The base of all behaviour: what a scene object does is the sum of its components.
//
// Overridden hooks are called by the core, in this order. Components without a frame hook
// cost nothing per frame. An exception that escapes a hook is logged, and the game goes on.
class Component : public Referable {
public:
    // Once, when the object is active in the hierarchy for the first time.
    virtual void OnWoken() {}
    // Whenever the component begins to act: its object and itself are both on.
    virtual void OnEnabled() {}
    // Once, before its first frame.
    virtual void OnStarted() {}
    virtual void OnPhysicsStep() {}
    virtual void OnFrame() {}
    // After everything has moved; see LateFrameOrder in component_type.h.
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    // The object has moved to another parent; also called while it sleeps.
    virtual void OnParentChanged() {}
    // Only if it was ever woken.
    virtual void OnDestroyed() {}

    SceneObject* Object() const { return object.Get(); }
    Transform& Place() const;

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return isActing; }

    // Runs the routine at once up to its first pause. It ends with the activity of the
    // object; on an inactive one it can't begin.
    RoutineHandle Start(Routine routine);
    void StopAllRoutines();

    // Calls something later, in game time or in unscaled time. Only the destruction of this
    // component, or stopping the handle, calls it off.
    RoutineHandle After(double seconds, std::function<void()> call);
    RoutineHandle AfterReal(double seconds, std::function<void()> call);

    // Look-ups from here; see SceneObject.
    template <class T>
    Ref<T> Get() const;
    template <class T>
    Ref<T> GetInParents() const;
    template <class T>
    Ref<T> GetInChildren() const;

    // For tasks that belong to this component.
    void Keep(std::shared_ptr<Strand> strand);

protected:
    Component() = default;
    // The copy of a component begins a life of its own: it is not woken yet and runs nothing.
    Component(const Component& original)
        : Referable(original), object(original.object), isEnabled(original.isEnabled) {}
    Component& operator=(const Component&) = delete;

private:
    friend class SceneObject;
    friend class Hooks;
    friend class TreeCopy;
    friend struct ComponentType;
    friend void Destroy(Ref<Component> component);

    template <class Call>
    void CallHook(Call hook);
    void TellFailedHook() const;
    void WakeAndEnable();
    void Disable();
    void EndRoutines(bool tasksToo);
    void TellDestroyed();

    Ref<SceneObject> object;
    ComponentType* type = nullptr;
    std::vector<std::shared_ptr<Strand>> strands;
    int framePlace = -1, lateFramePlace = -1, physicsStepPlace = -1;  // in the lists of Hooks
    int livingPlace = -1;                                             // in the list of its type
    bool isEnabled = true, isWoken = false, isActing = false, isStarted = false;
};

// A hook's exception is logged: one broken component must not stop the game.
template <class Call>
void Component::CallHook(Call hook) {
    try {
        (this->*hook)();
    } catch (...) {
        TellFailedHook();
    }
}

#include "engine/object/scene_object.h"
