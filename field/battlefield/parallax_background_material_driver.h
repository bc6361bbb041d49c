#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"

// Tells the background on its object where the camera is.
class ParallaxBackgroundMaterialDriver : public Component {
public:
    Ref<Camera> targetCamera;  // the main one when unset
    bool useSharedMaterial = false;
    bool lockReferenceXOnEnable = true;
    bool setBaseFromTransformOnEnable = true;

    void UpdateMaterial();
    // Where the camera was when nothing had gone by yet.
    float GetReferenceX();
    void SetReferenceX(float referenceX);

    static constexpr int LateFrameOrder = 40;  // the camera has moved
    void OnEnabled() override;
    void OnLateFrame() override { UpdateMaterial(); }

private:
    Material* Values();

    Ref<SpriteRenderer> _sr;
};
