#pragma once
#include "engine/object/component.h"

// Tells the player as long as nothing is saved: a full disk must not cost an evening unnoticed.
class SaveWarning : public Component {
public:
    Ref<SceneObject> plate;

    void OnFrame() override;

private:
    float stuckSeconds = 0;
};
