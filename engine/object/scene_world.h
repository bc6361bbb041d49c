#pragma once
// What the object core itself remembers between its calls; only its own sources read this.
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/scene.h"
#include "engine/object/scene_object.h"

struct Plan {
    std::string name;
    std::vector<Scene::BuildStep> steps;
};

struct Loading {
    std::unique_ptr<Scene> scene;
    size_t nextStep;
    std::shared_ptr<SceneLoading> state;
    bool hasRoom = false;  // the scene before it has ended
};

struct Scene::World {
    std::deque<Plan> plans;  // a scene that is being built may define others
    std::vector<Loading> loadings;
    std::unique_ptr<Scene> active = AwakeScene();
    std::unique_ptr<Scene> kept = AwakeScene();
    Scene* building = nullptr;
    std::vector<SceneObject*> templates;
    // Destroyed in this frame: the roots of trees, and single components.
    std::vector<Referable*> destroyed;

    static std::unique_ptr<Scene> AwakeScene() {
        auto scene = std::make_unique<Scene>();
        scene->isAwake = true;
        return scene;
    }
};
