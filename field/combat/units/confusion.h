#pragma once
#include "engine/object/component.h"

// Makes a unit see stars, until its next shot or its death. That shot goes wide.
class Confusion : public Component {
public:
    Ref<SceneObject> cParticle;  // above its head

    void TriggerEndConfusion();
    // The first visible one below, in the order in which they hang.
    static Ref<SceneObject> FindEnabledDescendantWithHead(Ref<SceneObject> holder);

    void OnWoken() override;
    void OnDestroyed() override;
};
