#pragma once
#include <map>

#include "devtools/sdk_demo/panel.h"
#include "engine/object/task.h"

namespace Mistvale::Demo {

// The SDK's demo for developers: it starts the SDK, and keeps a menu of pages. Each page tries one feature with the
// running service and shows what came back; one page is seen at a time.
class TestManager : public Component {
public:
    static inline Ref<TestManager> Instance;

    // Set by the scene.
    Ref<SceneObject> testContainer, menu, menuContainer;
    Ref<Button> menuEntry;  // copied for each page
    Ref<Panel> page;        // the same

    // Each title can be used once.
    Ref<Panel> CreateTest(const std::string& title);
    void ShowTest(const std::string& title);
    void OnMenuButtonClick();
    void HideMenu();

    void OnWoken() override { Instance = this; }
    void OnStarted() override;

private:
    Task<> StartSdk();

    std::map<std::string, Ref<Panel>> tests;
    Ref<Panel> currentTest;
};

}  // namespace Mistvale::Demo
