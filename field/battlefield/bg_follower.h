#pragma once
#include "engine/draw/camera.h"

// Goes along with the camera, but slower or faster: something far away.
class BGFollower : public Component {
public:
    float offset = 0;  // the share of the camera's way

    static constexpr int LateFrameOrder = 40;  // the camera has moved
    void OnStarted() override;
    void OnLateFrame() override;

private:
    Ref<SceneObject> camera;
};
