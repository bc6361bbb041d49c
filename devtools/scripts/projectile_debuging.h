#pragma once
#include "engine/object/scene_object.h"

// Throws things at a target, in the flat or in the high way there.
class ProjectileDebuging : public Component {
public:
    Ref<SceneObject> target, projectilePrefab;  // set by the scene
    float muzzleSpeed = 20;
    bool useHighArc = false;

    void Launch();
    void LaunchLow();
    void LaunchHigh();
};
