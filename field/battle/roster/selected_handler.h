#pragma once
#include "engine/object/component.h"

// The outline around a unit that is chosen.
class SelectedHandler : public Component {
public:
    Ref<SceneObject> outlineGO;

    void TriggerSelected(bool selected) {
        if (outlineGO) outlineGO->SetActive(selected);
    }
};
