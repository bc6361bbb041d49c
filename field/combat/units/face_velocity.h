#pragma once
#include <optional>

#include "engine/math/quaternion.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class RigidBody;

// Turns the picture of something that flies to where it flies.
class FaceVelocity : public Component {
public:
    Ref<SceneObject> rotateTarget;
    bool useSmoothing = false;

    // From now on it looks in this direction only.
    void CustomFaceRotation(Vec2 direction);

    void OnWoken() override;
    void OnFrame() override;

private:
    Ref<RigidBody> body;
    std::optional<Quaternion> customFacing;
    Vec4 turning;
};
