// The part of CameraController that shows the castle beside the panels of the menu.
#include <algorithm>

#include "core/tes_log.h"
#include "engine/motion/transform_tweens.h"
#include "engine/physics/box_collider.h"
#include "engine/ui/canvas.h"
#include "field/battlefield/camera_controller.h"
#include "field/castle/castle_manager.h"

namespace {

constexpr float SizeSeconds = 0.6f, MoveSeconds = 0.75f;

Tween ResizeCamera(Ref<VirtualCamera> camera, float size) {
    return Tweens::To(camera, &VirtualCamera::size, size, SizeSeconds);
}

}  // namespace

Rect CameraController::GetScreenRect(Ref<UiRect> rect, Ref<Canvas> canvas) {
    Ref<Camera> camera = canvas->space == Canvas::Space::World ? Camera::Main() : nullptr;
    auto corners = rect->WorldCorners();
    auto onScreen = [&](Vec3 corner) { return camera ? camera->WorldToScreen(corner.XY()) : corner.XY(); };
    Vec2 low = onScreen(corners[0]), high = low;
    for (Vec3 corner : corners) {
        Vec2 point = onScreen(corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return Rect::FromCorners(low, high);
}

float CameraController::FittingSize(Rect screenArea, Vec2 world, Vec2 paddingPixels, float paddingPercent) const {
    if (paddingPercent > 0) world *= 1 + paddingPercent;
    Vec2 screen = Canvas::ScreenSize();
    float freeWidth = std::max(screenArea.width - 2 * paddingPixels.x, 1.f);
    float freeHeight = std::max(screenArea.height - 2 * paddingPixels.y, 1.f);
    return std::max(world.y * screen.y / (freeHeight * 2), world.x * screen.x / (freeWidth * 2 * Aspect()));
}

// Brings the centre of the box into the centre of the area.
Vec3 CameraController::FittingPosition(Rect screenArea, Vec2 centre, float size, Vec2 nudgePixels) const {
    Vec2 screen = Canvas::ScreenSize();
    Vec2 offCentre = nudgePixels + screenArea.Centre() - screen / 2;
    Vec2 unitsPerPixel{2 * size * Aspect() / screen.x, 2 * size / screen.y};
    return {centre - offCentre * unitsPerPixel, targetCamera->Place().Position().z};
}

void CameraController::FrameColliderInRect(Ref<UiRect> safeAreaRect, Ref<BoxCollider> collider, Vec2 paddingPixels,
                                           float paddingPercent, Vec2 nudgePixels, bool snapToTarget) {
    if (!collider || !safeAreaRect || !targetCamera || !m_canvas)
        return TesLog::LogWarning("FrameColliderInRect: Missing references.", *this);
    if (!mainCamera)
        TesLog::LogWarning("FrameColliderInRect: mainCamera is null, cannot validate orthographic mode.", *this);
    besidePanel = {safeAreaRect, collider, paddingPixels, paddingPercent, nudgePixels};
    FrameBesidePanel(snapToTarget);
}

void CameraController::FrameBesidePanel(bool snapToTarget) {
    if (!besidePanel.area || !besidePanel.shown) return;
    Rect box = besidePanel.shown->Bounds(), area = GetScreenRect(besidePanel.area, m_canvas);
    float size = FittingSize(area, box.Size(), besidePanel.paddingPixels, besidePanel.paddingPercent);
    Vec3 position = FittingPosition(area, box.Centre(), size, besidePanel.nudgePixels);
    sizeTween.Kill();
    positionTween.Kill();
    if (snapToTarget) {
        targetCamera->size = size;
        targetCamera->Place().SetPosition(position);
    } else {
        sizeTween = ResizeCamera(targetCamera, size);
        positionTween = Tweens::Move(targetCamera->Object(), position, MoveSeconds);
    }
}

void CameraController::FrameWorldBoundsInRect(Ref<UiRect> safeAreaRect, Vec2 leftRightWorldSpaceXBounds,
                                              Vec2 bottomTopWorldSpaceYBounds, Vec2 paddingPixels, float paddingPercent,
                                              Vec2 nudgePixels, bool snapToTarget) {
    if (!safeAreaRect || !targetCamera || !m_canvas)
        return TesLog::LogWarning("FrameWorldBoundsInRect: Missing references.", *this);
    Rect box = Rect::FromCorners({leftRightWorldSpaceXBounds.x, bottomTopWorldSpaceYBounds.x},
                                 {leftRightWorldSpaceXBounds.y, bottomTopWorldSpaceYBounds.y});
    if (!(box.width > 0 && box.height > 0)) return;
    Rect area = GetScreenRect(safeAreaRect, m_canvas);
    // What was still on its way is there now.
    Tweens::Complete(FrameSizeTweenId);
    Tweens::Complete(FramePosTweenId);
    float size = FittingSize(area, box.Size(), paddingPixels, paddingPercent);
    Vec3 position = FittingPosition(area, box.Centre(), size, nudgePixels);
    if (snapToTarget) {
        targetCamera->size = size;
        targetCamera->Place().SetPosition(position);
    } else {
        ResizeCamera(targetCamera, size).Named(FrameSizeTweenId).Eased(Ease::OutCubic);
        Tweens::Move(targetCamera->Object(), position, MoveSeconds)
            .Named(FramePosTweenId)
            .OwnedBy(targetCamera)
            .Eased(Ease::OutCubic);
    }
}

void CameraController::FitCamera(Ref<CastleManager> castle, bool isCards, bool isUtilities) {
    if (!targetCamera) return;
    goal.reset();
    Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
    Ref<UiRect> area = isCards ? safeAreaCards : isUtilities ? safeAreaUtilities : safeArea;
    auto corners = area->WorldCorners();
    Vec2 low = corners[0].XY() / Canvas::ScreenSize(), high = corners[2].XY() / Canvas::ScreenSize();
    targetSize = std::max((y.y - y.x) / 2, (x.y - x.x) / 2 / ((high.x - low.x) * Aspect())) + 1.25f * padding;
    targetCamera->size = targetSize;

    Transform& place = targetCamera->Place();
    Vec3 seen = place.Position();
    if (auto camera = targetCamera->Get<Camera>()) seen = camera->ViewportToWorld((low + high) / 2);
    Vec3 moved = place.Position() + Vec3{(x.x + x.y) / 2, (y.x + y.y) / 2} - seen;
    targetPosition = {moved.x, moved.y - 1.5f, -5};
    place.SetPosition(targetPosition);
}

void CameraController::ToggleMenuUnitCamera(bool toggle) {
    if (menuUnitCamera) menuUnitCamera->Object()->SetActive(toggle);
}

void CameraController::ToggleMenuUnitCameraSize(bool isTraining) {
    if (!menuUnitCamera) return;
    Tweens::Kill(menuUnitCamera);
    Tweens::To(menuUnitCamera, &Camera::size, isTraining ? 0.8f : 0.6f, 0.15f).InRealTime();
    Tweens::Move(menuUnitCamera->Object(), {-500, isTraining ? 500.18f : 500, 0}, 0.15f).OwnedBy(menuUnitCamera);
}
