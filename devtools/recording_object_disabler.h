#pragma once
#include <vector>

#include "engine/object/scene_object.h"

// Clears the picture for a film. What was in the way comes back with the next scene.
class RecordingObjectDisabler : public Component {
public:
    std::vector<Ref<SceneObject>> objectsToDisable;

    void ClearScreen() {
        for (const auto& object : objectsToDisable) object->SetActive(false);
    }
};
