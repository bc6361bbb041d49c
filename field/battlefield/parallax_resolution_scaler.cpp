/*
 * Hands the background layers to a second camera that draws them into a smaller texture, and shows
 * that texture on a sprite across the main camera's view. OnStarted sets up the camera and the
 * sprite. OnLateFrame then chooses between both ways and, while scaling, copies the main camera's
 * place and size.
 */
#include "field/battlefield/parallax_resolution_scaler.h"

#include <cmath>

#include "engine/base/log.h"

void ParallaxResolutionScaler::OnStarted() {
    if (!mainCamera) mainCamera = Camera::Main();
    if (!mainCamera) {
        Log::Error("ParallaxResolutionScaler: No Main Camera found!");
        return SetEnabled(false);
    }
    backgroundCamera = Get<Camera>();
    backgroundCamera->layers = backgroundLayers;
    backgroundCamera->background = Color::Black();
    backgroundCamera->clears = true;
    backgroundCamera->order = -100;
    backgroundCamera->isPatient = true;
    output = SceneObject::Create("BackgroundOutput", Ref<SceneObject>(Object()))->Add<SpriteRenderer>();
    output->Object()->layer = mainCamera->Object()->layer;
    output->sortingLayer = -100;
    // Puts the first frame in order without waiting for the next late frame.
    OnLateFrame();
}

void ParallaxResolutionScaler::OnLateFrame() {
    if (!mainCamera || !backgroundCamera) return;
    // The static scale can change at any time, so this is settled each frame: 0.35 is below 0.5
    // and scales, 0.55 is not.
    Switch(IsScaling());
    if (!IsScaling()) return;
    const Transform& place = mainCamera->Place();
    Place().SetPosition(place.Position());
    Place().SetRotation(place.Rotation());
    backgroundCamera->size = mainCamera->size;
    RefreshTexture();
    output->SetMode(SpriteRenderer::Mode::Sliced, mainCamera->View().Size());
}

// Either of the cameras draws the background.
void ParallaxResolutionScaler::Switch(bool isOn) {
    if (mainCamera)
        mainCamera->layers = isOn ? mainCamera->layers & ~backgroundLayers : mainCamera->layers | backgroundLayers;
    if (backgroundCamera) backgroundCamera->SetEnabled(isOn);
    if (output) output->SetEnabled(isOn);
}

void ParallaxResolutionScaler::RefreshTexture() {
    Vec2 screen = mainCamera->TargetSize();
    // A new texture is made only when the screen or the scale has changed.
    if (screen == lastScreen && resolutionScale == lastScale) return;
    lastScreen = screen;
    lastScale = resolutionScale;
    // Rounded up, so 1366 by 768 at 0.35 gives 479 by 269.
    auto picture = std::make_shared<Texture>(int(std::ceil(screen.x * resolutionScale)),
                                             int(std::ceil(screen.y * resolutionScale)), Texture::Format::Screen);
    picture->isOpaque = true;
    backgroundCamera->target = picture;
    output->SetSprite(Sprite::Of(picture));
}

// Gives the background layers back to the main camera, which would otherwise go on without them.
void ParallaxResolutionScaler::OnDestroyed() { Switch(false); }
