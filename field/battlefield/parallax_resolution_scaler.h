#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/physics/layers.h"

// Draws what lies far away with fewer pixels, for slow computers: its own camera draws the background into a texture,
// which the main camera shows behind all else.
class ParallaxResolutionScaler : public Component {
public:
    static inline float resolutionScale = 0.5f;  // of the screen, in each direction
    static inline float sharpFrom = 0.5f;        // from this scale on the main camera draws the background itself
    static void SavePower(bool saves) { resolutionScale = saves ? 0.35f : 0.55f; }

    // Set by the scene.
    LayerMask backgroundLayers = Layers::Mask({Layers::Background});
    Ref<Camera> mainCamera;  // the first one found when unset

    static constexpr int LateFrameOrder = 60;  // the main camera has moved
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    bool IsScaling() const { return resolutionScale < sharpFrom; }
    void Switch(bool isOn);
    void RefreshTexture();

    Ref<Camera> backgroundCamera;
    Ref<SpriteRenderer> output;
    Vec2 lastScreen;
    float lastScale = 0;
};
