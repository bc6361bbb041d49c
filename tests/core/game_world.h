#pragma once
#include "core/mono_singleton.h"
#include "core/save/save_controller.h"
#include "engine/base/class_state.h"
#include "engine/data/preferences.h"
#include "tests/engine/data/player_folder.h"
#include "tests/engine/object/world.h"

// A game without a screen: an empty save, and the controllers that a test asks for.
class GameWorld : public WorldTest {
protected:
    GameWorld() {
        saves = SceneObject::Create("Save")->Add<Mistvale::GameDataManager>();
        saves->data = std::make_unique<Mistvale::GameData>();
        saves->Object()->Add<SaveController>();
    }
    ~GameWorld() override {
        Frame::Reset();
        Preferences::CloseDevice();
        RestartProcess();
    }

    // Begins a scene with these controllers, in this order. All others are absent.
    template <class... Controllers>
    void Start(std::function<void(SceneObject& controllers)> setUp = {}) {
        if (controllers) Destroy(controllers);
        controllers = SceneObject::Create("Controllers");
        (SceneObject::Create("Controller", controllers)->Add<Controllers>(), ...);
        if (setUp) setUp(*controllers);
        (controllers->GetInChildren<Controllers>()->Init(), ...);
    }

    Ref<Mistvale::GameDataManager> saves;

private:
    PlayerFolder folder;
    Ref<SceneObject> controllers;
};
