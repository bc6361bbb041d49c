#pragma once
#include "engine/object/component.h"

// Leaves smoke behind. The smoke is an object of its own, which outlives the projectile.
class ProjectileTrail : public Component {
public:
    Ref<SceneObject> trail;

    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;
};
