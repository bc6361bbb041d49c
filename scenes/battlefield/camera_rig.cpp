#include "scenes/battlefield/camera_rig.h"

#include "engine/draw/material.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/camera_magnifier.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "field/battlefield/screen_feel.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "ui/feel_controller.h"
#include "ui/pause_menu_controller.h"

namespace {

constexpr float cameraDepth = -10;

Ref<VirtualCamera> AddVirtualCamera(const char* name, int priority) {
    auto camera = SceneObject::Create(name)->Add<VirtualCamera>();
    camera->priority = priority;
    camera->size = 7;
    camera->Place().SetPosition({0, 0, cameraDepth});
    return camera;
}

// Draws a picture of its own instead of the screen.
Ref<Camera> AddPictureCamera(const char* name, Vec3 place, float size, int pixels) {
    auto camera = SceneObject::Create(name)->Add<Camera>();
    camera->Place().SetPosition(place);
    camera->size = size;
    camera->target = std::make_shared<Texture>(pixels, pixels, Texture::Format::Bytes);
    return camera;
}

Ref<SceneObject> AddMagnifier(Ui canvas) {
    // In the ground between the castles: elsewhere it would hide the one that is aimed at.
    auto glass = canvas.Box("Magnifier").Hang(0.5f, 0).At(-160, 24).Size(300, 300);
    auto view = glass.Add<MagnifierView>();
    view->group = glass.Add<CanvasGroup>();
    view->group->opacity = 0;
    view->group->blocksInput = false;
    view->lens = AddPictureCamera("Magnifier lens", {0, 0, cameraDepth}, 1.6f, 300);
    auto picture = glass.Picture("ui/white").Fill(12, 12, 12, 12);
    picture->SetSprite(Sprite::Of(view->lens->target));
    picture->material = Material::Of("UI/Lens");
    glass.Picture("ui/lens").Fill();
    return glass.Object();
}

Ref<UiRect> AddFreeArea(Ui canvas, const char* name, Vec2 low, Vec2 high) {
    auto area = canvas.Box(name).Fill();
    area->SetAnchors(low, high);
    return area;
}

}  // namespace

void AddCamera(Ref<SceneObject> controllers) {
    auto camera = Find<CameraController>(controllers);
    camera->targetCamera = AddVirtualCamera("Gameplay camera", 10);
    camera->fullScreenCamera = AddVirtualCamera("Camera of both castles", 20);
    camera->padding = 2;      // roofs stay clear of the bars above them
    camera->yOffset = -0.3f;  // the machinery below the castles wants to be seen too
    camera->startTest = SceneObject::Create("Start of the flight");
    camera->targetTest = SceneObject::Create("End of the flight");
    camera->menuUnitCamera = AddPictureCamera("Portrait camera", {-500, 500, cameraDepth}, 0.6f, 512);
    camera->menuUnitCamera->background = Color::Clear();
    camera->menuUnitCamera->Object()->SetActive(false);

    const auto layer = On(controllers, MenuLayer::Aiming);
    camera->m_canvas = layer.Object()->GetInParents<Canvas>();
    camera->safeArea = AddFreeArea(layer, "Free area", {0.2f, 0.22f}, {0.8f, 0.88f});
    camera->safeAreaCards = AddFreeArea(layer, "Free area beside cards", {0.02f, 0.15f}, {0.4f, 0.85f});
    // For what the castle stands on; above it there is room for a small castle's roof.
    camera->safeAreaUtilities = AddFreeArea(layer, "Free area beside utilities", {0.06f, 0.15f}, {0.4f, 0.52f});
    camera->magnifyingGlass = AddMagnifier(layer);
}

void AddScreenFeel(Ref<SceneObject> controllers) {
    auto glassCamera = SceneObject::Create("Glass camera")->Add<Camera>();
    glassCamera->Place().SetPosition({-700, 500, cameraDepth});
    glassCamera->clears = false;
    glassCamera->order = 100;
    glassCamera->SetEnabled(false);
    auto glass = SceneObject::Create("Glass", Ref<SceneObject>(glassCamera->Object()))->Add<SpriteRenderer>();
    glass->material = Material::Of("Battlefield/Impact");

    auto screen = glassCamera->Object()->Add<ScreenFeel>();
    screen->glassCamera = glassCamera;
    screen->glass = glass;

    auto feel = Find<FeelController>(controllers);
    feel->smallImpactFeedback.Add(screen, &ScreenFeel::ShakeLittle);
    feel->mediumImpactFeedback.Add(screen, &ScreenFeel::ShakeMore);
    feel->bigImpactFeedback.Add(screen, &ScreenFeel::ShakeHard);
    feel->chromaFeedback.Add(screen, &ScreenFeel::PartColours);
    feel->lensDistortionFeedback.Add(screen, &ScreenFeel::Bend);
    feel->screenFlashFeedback.Add(screen, &ScreenFeel::LightUp);

    auto settings = Find<PauseMenuController>(controllers);
    settings->onPerformanceMode.Add(screen, &ScreenFeel::SavePower);
    settings->onPerformanceMode.Add(screen, ParallaxResolutionScaler::SavePower);
}
