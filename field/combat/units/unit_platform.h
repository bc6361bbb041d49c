#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

// What a unit stands on. It stays level while the castle tilts, and a cog below shows how much.
class UnitPlatform : public Component {
public:
    float rotateTime = 0.1f;
    Ref<SceneObject> gear;
    float gearDegreePerPlatformDegree = 10;

    void OnStarted() override;
    void OnLateFrame() override;

private:
    Ref<SceneObject> angleSource;
    Vec4 turning;
};
