#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/label.h"

// Loads a scene by its name, behind a bar and percents of its own.
class StartInit : public Component {
public:
    std::string sceneToLoad = "MainScene";
    Ref<Slider> progressBar;
    Ref<Label> progressText;

    void OnStarted() override { Start(Load()); }

private:
    Routine Load();
};
