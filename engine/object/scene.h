#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/ref.h"

class Component;
class SceneObject;

// A scene that is being loaded in the background.
struct SceneLoading {
    float progress = 0;  // stops at 0.9 until the scene may begin
    bool isActivationAllowed = true;
    bool isDone = false;
};

// A set of objects that begins and ends together: the boot scene, the game scene.
//
// A scene is built whole before its first hook runs. When one takes another's place, all
// that ends in the old one has ended before anything wakes in the new one.
class Scene {
public:
    // A scene is defined once, by the steps that build it; a loading takes one step a frame.
    using BuildStep = std::function<void()>;
    static void Define(std::string name, std::vector<BuildStep> steps);

    // Loads by name or by index in the order of definition; -1 is the active one again. The
    // change happens between two frames.
    static std::shared_ptr<SceneLoading> Load(std::string_view name);
    static std::shared_ptr<SceneLoading> Load(int index);

    static Scene& Active();
    // Moves an object to the root and keeps it through all changes of scene.
    static void KeepThroughLoads(Ref<SceneObject> object);

    const std::string& Name() const { return name; }
    int Index() const { return index; }
    std::vector<Ref<SceneObject>> Roots() const;

    // For the frame loop.
    static void AdvanceLoading();
    // Ends the active scene after its last picture, and begins the next one after one more, which shows only what
    // stays. In one frame all that would be the longest of the game.
    static void ChangeOver();
    static void FreeDestroyed();
    // Ends everything, kept objects and templates too, as the end of the process does.
    static void EndAll();

private:
    friend class SceneObject;
    friend class TreeCopy;
    friend void Destroy(Ref<SceneObject> object);
    friend void Destroy(Ref<Component> component);

    struct World;  // see scene_world.h
    static World& TheWorld();
    static Scene* ForNewObjects();
    static void BeginNext();
    void Begin();
    void End();

    std::string name;
    int index = -1;
    bool isAwake = false;
    std::vector<SceneObject*> roots;
    std::vector<Ref<SceneObject>> templates;  // that its steps have made
};
