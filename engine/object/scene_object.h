#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/object/transform.h"

class Scene;

// One thing in a scene: a name, a place, children, and the components that make it act.
//
// It acts while it is active in the hierarchy: itself, all its parents and its scene are
// on. Activating, deactivating and copying run the hooks woken, enabled and disabled inside
// the call.
class SceneObject final : public Referable {
public:
    std::string name;
    std::string tag;
    int layer = 0;
    Transform transform{*this};

    // A new object at the end of the parent's children; without a parent, in the scene that
    // is being built or else in the active one.
    static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = nullptr);
    // The root of a template: a tree outside every scene, to be copied from. It sleeps.
    static Ref<SceneObject> CreateTemplate(std::string name);

    template <class T>
    Ref<T> Add();

    bool IsActive() const { return isActive; }
    bool IsActiveInHierarchy() const { return isActiveInHierarchy; }
    void SetActive(bool active);

    SceneObject* Parent() const { return parent; }
    enum class Keep { LocalPlace, WorldPlace };
    // None moves it to the root of its scene.
    void SetParent(Ref<SceneObject> newParent, Keep keep = Keep::WorldPlace);
    // Copies of the list: it may change while the caller walks it.
    std::vector<Ref<SceneObject>> Children() const;
    int ChildCount() const { return int(children.size()); }
    Ref<SceneObject> Child(int index) const;
    Ref<SceneObject> Child(std::string_view childName) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetLayerOfTree(int newLayer);

    // Look-ups by type, which may also be a base class or an interface. In parents and
    // children the object itself comes first; children come depth first. Inactive objects
    // are left out unless asked for.
    enum class Inactive { Skipped, Included };
    template <class T>
    Ref<T> Get() const;
    template <class T>
    std::vector<Ref<T>> GetAll() const;
    template <class T>
    Ref<T> GetInParents() const;
    template <class T>
    Ref<T> GetInChildren(Inactive inactive = Inactive::Skipped) const;
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(Inactive inactive = Inactive::Skipped) const;

    // The oldest active one in the loaded scenes, or all of them.
    template <class T>
    static Ref<T> Find();
    template <class T>
    static std::vector<Ref<T>> FindAll(Inactive inactive = Inactive::Skipped);

    ~SceneObject() override;

private:
    friend class Component;
    friend class Scene;
    friend class TreeCopy;
    friend class Transform;
    friend void Destroy(Ref<SceneObject> object);
    friend void Destroy(Ref<Component> component);

    SceneObject(std::string name, SceneObject* parent, Scene* scene);

    void Adopt(Component& component, ComponentType& type);
    void RefreshActivity();
    bool MarkActivity();
    void FollowActivity();
    void Detach();
    void SetScene(Scene* newScene);
    void LeaveLookUps();
    void TellDestroyed();
    void EndTree();
    std::vector<SceneObject*>& Siblings() const;

    template <class T, class Visit>
    bool VisitInChildren(Inactive inactive, Visit visit) const;

    SceneObject* parent = nullptr;
    Scene* scene = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    bool isActive = true, isActiveInHierarchy = false, isDying = false;
};

// Takes the object, or the single component, out of the game at once: its hooks run, every
// reference reads none, no look-up finds it. The memory stays until the end of the frame,
// so that code which is just running in it may finish.
void Destroy(Ref<SceneObject> object);
void Destroy(Ref<Component> component);
void DestroyAfter(Ref<SceneObject> object, double seconds);

// Copies the tree of a template or of a living object, with the state that its components
// have now. References within the tree point to the copy's own members.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent = nullptr,
                             SceneObject::Keep keep = SceneObject::Keep::LocalPlace);
// The same, placed before anything in it wakes.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vec3 position, Quaternion rotation = {},
                             Ref<SceneObject> parent = nullptr);
// Copies the whole object that the component belongs to and gives the copy's component.
template <class T>
    requires std::derived_from<T, Component>
Ref<T> Instantiate(Ref<T> original, Ref<SceneObject> parent = nullptr,
                   SceneObject::Keep keep = SceneObject::Keep::LocalPlace) {
    return Instantiate(Ref<SceneObject>(original->Object()), parent, keep)->template Get<T>();
}

#include "engine/object/look_up.h"
