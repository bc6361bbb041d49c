#include "scenes/devtools/test_scenes.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "core/remote_config_controller.h"
#include "engine/object/scene.h"
#include "scenes/devtools/castle_building_scene.h"
#include "scenes/devtools/curve_scene.h"
#include "scenes/devtools/motion_scene.h"
#include "scenes/devtools/scripts_scene.h"
#include "scenes/devtools/sdk_demo_scene.h"
#include "scenes/devtools/start_scene.h"

const std::vector<TestScene>& TestScene::All() {
    static const std::vector<TestScene> all{
        {"sdk", "what the online service does for the game, a page for each feature", BuildSdkDemo},
        {"castle", "how walls, towers and roofs fit together: tap to set blocks", BuildCastleBuildingScene},
        {"curve", "ground that follows a curve, with all its numbers", BuildCurveScene},
        {"motion", "the small movements of which screens are made", BuildMotionScene},
        {"start", "the bar of the start, and all that may stand over it", BuildStartScene},
        {"scripts", "small things that move, fly, break and measure", BuildScriptsScene},
    };
    return all;
}

const TestScene& TestScene::Find(std::string_view name) {
    const auto found = std::ranges::find(All(), name, &TestScene::name);
    if (found != All().end()) return *found;
    std::string names;
    for (const TestScene& scene : All()) names += std::string(" ") + scene.name;
    throw std::invalid_argument("There is no scene \"" + std::string(name) + "\" to try, but:" + names);
}

void TestScene::Define() const {
    Scene::Define(name, {[] { SceneObject::Create("Settings")->Add<RemoteConfigController>(); }, build});
}
