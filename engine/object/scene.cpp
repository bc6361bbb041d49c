#include "engine/object/scene.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/object/scene_object.h"
#include "engine/object/scene_world.h"

Scene::World& Scene::TheWorld() {
    static World& world = *new World;
    return world;
}

void Scene::Define(std::string name, std::vector<BuildStep> steps) {
    TheWorld().plans.push_back({std::move(name), std::move(steps)});
}

std::shared_ptr<SceneLoading> Scene::Load(std::string_view name) {
    auto& plans = TheWorld().plans;
    auto plan = std::find_if(plans.begin(), plans.end(), [&](const Plan& p) { return p.name == name; });
    if (plan == plans.end()) throw std::invalid_argument("No scene is called " + std::string(name));
    return Load(int(plan - plans.begin()));
}

std::shared_ptr<SceneLoading> Scene::Load(int index) {
    World& world = TheWorld();
    if (index == -1) index = world.active->index;
    if (index < 0 || index >= int(world.plans.size()))
        throw std::out_of_range("No scene has the index " + std::to_string(index));
    auto scene = std::make_unique<Scene>();
    scene->name = world.plans[index].name;
    scene->index = index;
    world.loadings.push_back({std::move(scene), 0, std::make_shared<SceneLoading>()});
    return world.loadings.back().state;
}

void Scene::AdvanceLoading() {
    World& world = TheWorld();
    if (world.loadings.empty()) return;
    Loading& loading = world.loadings.front();
    const auto& steps = world.plans[loading.scene->index].steps;
    if (loading.nextStep < steps.size()) {
        world.building = loading.scene.get();
        Log::Guard("Building the scene " + loading.scene->name, steps[loading.nextStep++]);
        world.building = nullptr;
        loading.state->progress = 0.9f * float(loading.nextStep) / float(steps.size());
    }
    const bool isFirst = world.active->index < 0;
    if (isFirst) BeginNext();  // there is no picture yet to go on showing
}

void Scene::ChangeOver() {
    World& world = TheWorld();
    if (world.loadings.empty()) return;
    Loading& next = world.loadings.front();
    if (next.hasRoom) return BeginNext();
    const bool isBuilt = next.nextStep + 1 >= world.plans[next.scene->index].steps.size();  // but for its last step
    if (!isBuilt || !next.state->isActivationAllowed) return;
    next.hasRoom = true;
    world.active->End();
}

// If it may already.
void Scene::BeginNext() {
    World& world = TheWorld();
    Loading& loading = world.loadings.front();
    if (!loading.state->isActivationAllowed || loading.nextStep < world.plans[loading.scene->index].steps.size())
        return;
    auto next = std::move(loading.scene);
    auto state = loading.state;
    world.loadings.erase(world.loadings.begin());
    world.active->End();  // whatever those who stay have put there meanwhile
    world.active = std::move(next);
    world.active->Begin();
    state->progress = 1;
    state->isDone = true;
}

Scene& Scene::Active() { return *TheWorld().active; }

Scene* Scene::ForNewObjects() {
    World& world = TheWorld();
    return world.building ? world.building : world.active.get();
}

void Scene::KeepThroughLoads(Ref<SceneObject> object) {
    object->SetParent(nullptr);
    object->Detach();
    object->SetScene(TheWorld().kept.get());
    TheWorld().kept->roots.push_back(object.Get());
    object->RefreshActivity();
}

std::vector<Ref<SceneObject>> Scene::Roots() const { return {roots.begin(), roots.end()}; }

void Scene::Begin() {
    isAwake = true;
    auto all = Roots();
    for (Ref<SceneObject> root : all) root->MarkActivity();
    for (Ref<SceneObject> root : all)
        if (root) root->FollowActivity();
}

void Scene::End() {
    while (!roots.empty()) Destroy(roots.front());
    for (const Ref<SceneObject>& made : std::exchange(templates, {})) Destroy(made);
}

void Scene::FreeDestroyed() {
    World& world = TheWorld();
    while (!world.destroyed.empty()) {
        auto freeing = std::exchange(world.destroyed, {});
        for (Referable* object : freeing) delete object;
    }
}

void Scene::EndAll() {
    World& world = TheWorld();
    for (Loading& loading : world.loadings) loading.scene->End();
    world.loadings.clear();
    world.active->End();
    world.active->index = -1;
    world.kept->End();
    while (!world.templates.empty()) Destroy(world.templates.front());
    FreeDestroyed();
}
