#pragma once
#include <vector>

#include "engine/input/input.h"
#include "engine/object/scene_object.h"

// The key 8 clears the picture for a film. What was in the way comes back with the next scene.
class RecordingObjectDisabler : public Component {
public:
    std::vector<Ref<SceneObject>> objectsToDisable;

    void OnFrame() override {
        if (!Input::IsPressed(Key('8'))) return;
        for (const auto& object : objectsToDisable) object->SetActive(false);
    }
};
