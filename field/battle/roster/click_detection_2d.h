#pragma once
#include "engine/input/input.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"

class Camera;
class Collider;

// Turns a tap on one of the player's units into a choice. A finger that moves is aiming.
class ClickDetection2D : public Component {
public:
    LayerMask clickableLayers = Layers::All;
    float dragThreshold = Touch::TapDistance;

    void OnWoken() override;
    void OnFrame() override;

private:
    void Click(const Collider& hit);

    Ref<Camera> mainCamera;
    Ref<Collider> touched;
};
