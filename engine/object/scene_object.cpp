#include "engine/object/scene_object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/object/scene.h"
#include "engine/object/scene_world.h"
#include "engine/object/task.h"
#include "engine/object/waits.h"

SceneObject::SceneObject(std::string name, SceneObject* parent, Scene* scene)
    : name(std::move(name)), parent(parent), scene(scene) {
    Siblings().push_back(this);
}

SceneObject::~SceneObject() {
    transform.ForgetReport();
    for (Component* component : components) delete component;
    for (SceneObject* child : children) delete child;
}

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent) {
    Scene* scene = parent ? parent->scene : Scene::ForNewObjects();
    auto* object = new SceneObject(std::move(name), parent.Get(), scene);
    object->RefreshActivity();
    return object;
}

Ref<SceneObject> SceneObject::CreateTemplate(std::string name) {
    Ref<SceneObject> made = new SceneObject(std::move(name), nullptr, nullptr);
    if (Scene* scene = Scene::TheWorld().building) scene->templates.push_back(made);
    return made;
}

void SceneObject::Adopt(Component& component, ComponentType& type) {
    component.object = this;
    component.type = &type;
    type.Join(component);
    components.push_back(&component);
    if (isActiveInHierarchy) component.WakeAndEnable();
}

void SceneObject::SetActive(bool active) {
    isActive = active;
    RefreshActivity();
}

void SceneObject::RefreshActivity() {
    if (MarkActivity()) FollowActivity();
}

// All of the tree counts as active before the first of its hooks runs: the hooks already
// look each other up.
bool SceneObject::MarkActivity() {
    bool isActiveAbove = parent ? parent->isActiveInHierarchy : scene && scene->isAwake;
    bool shouldAct = isActive && isActiveAbove && !isDying;
    if (shouldAct == isActiveInHierarchy) return false;
    isActiveInHierarchy = shouldAct;
    for (SceneObject* child : children) child->MarkActivity();
    return true;
}

// Hooks may change whatever they like on the way: each step looks at what is true by then.
void SceneObject::FollowActivity() {
    for (size_t i = 0; i < components.size();) {
        Component* component = components[i];
        if (isActiveInHierarchy) {
            component->WakeAndEnable();
        } else {
            component->EndRoutines(false);
            component->Disable();
        }
        if (i < components.size() && components[i] == component) ++i;
    }
    if (children.empty()) return;
    for (Ref<SceneObject> child : Children())
        if (child && child->parent == this && (child->isActiveInHierarchy || !isActiveInHierarchy))
            child->FollowActivity();
}

std::vector<SceneObject*>& SceneObject::Siblings() const {
    if (parent) return parent->children;
    return scene ? scene->roots : Scene::TheWorld().templates;
}

void SceneObject::Detach() { std::erase(Siblings(), this); }

void SceneObject::SetScene(Scene* newScene) {
    scene = newScene;
    for (SceneObject* child : children) child->SetScene(newScene);
}

void SceneObject::SetParent(Ref<SceneObject> newParent, Keep keep) {
    for (SceneObject* above = newParent.Get(); above; above = above->parent)
        if (above == this) throw std::invalid_argument(name + " can't become a part of itself");

    Transform::Placement place = transform.World();
    Detach();
    parent = newParent.Get();
    if (parent && parent->scene != scene) SetScene(parent->scene);
    Siblings().push_back(this);
    transform.Changed();
    if (keep == Keep::WorldPlace) transform.SetWorld(place);
    for (size_t i = 0; i < components.size(); ++i) components[i]->CallHook(&Component::OnParentChanged);
    RefreshActivity();
}

std::vector<Ref<SceneObject>> SceneObject::Children() const { return {children.begin(), children.end()}; }

Ref<SceneObject> SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children[index] : nullptr;
}

Ref<SceneObject> SceneObject::Child(std::string_view childName) const {
    auto found = std::find_if(children.begin(), children.end(), [&](auto* child) { return child->name == childName; });
    return found == children.end() ? nullptr : *found;
}

int SceneObject::SiblingIndex() const {
    auto& siblings = Siblings();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

void SceneObject::SetLayerOfTree(int newLayer) {
    layer = newLayer;
    for (SceneObject* child : children) child->SetLayerOfTree(newLayer);
}

void SceneObject::LeaveLookUps() {
    for (Component* component : components) component->type->Leave(*component);
    for (SceneObject* child : children) child->LeaveLookUps();
}

void SceneObject::TellDestroyed() {
    for (size_t i = 0; i < components.size(); ++i) components[i]->TellDestroyed();
    for (Ref<SceneObject> child : Children())
        if (child) child->TellDestroyed();
}

void SceneObject::EndTree() {
    for (Component* component : components) component->EndLife();
    for (SceneObject* child : children) child->EndTree();
    transform.ForgetReport();
    EndLife();
}

void Destroy(Ref<SceneObject> doomed) {
    SceneObject* object = doomed.Get();
    if (!object || object->isDying) return;
    object->isDying = true;
    object->Detach();
    object->LeaveLookUps();
    // Also where its parent is just being switched off, and hasn't come to it yet.
    object->MarkActivity();
    object->FollowActivity();
    object->TellDestroyed();
    object->EndTree();
    object->parent = nullptr;
    Scene::TheWorld().destroyed.push_back(object);
}

void Destroy(Ref<Component> doomed) {
    Component* component = doomed.Get();
    if (!component || !std::erase(component->object->components, component)) return;
    component->type->Leave(*component);
    component->Disable();
    component->TellDestroyed();
    component->EndLife();
    Scene::TheWorld().destroyed.push_back(component);
}

namespace {

Task<> DestroyLater(Ref<SceneObject> object, double seconds) {
    co_await Seconds(seconds);
    Destroy(object);
}

}  // namespace

void DestroyAfter(Ref<SceneObject> object, double seconds) { DestroyLater(object, seconds); }
