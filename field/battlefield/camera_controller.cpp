#include "field/battlefield/camera_controller.h"

#include <cmath>
#include <utility>

#include "core/tes_log.h"
#include "engine/math/numbers.h"
#include "engine/math/smooth_damp.h"
#include "engine/physics/box_collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/graphic.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/units_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/combat/projectile_controller.h"
#include "field/combat/shots_in_air.h"
#include "field/combat/units/agent.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr float FollowSeconds = 0.4f;  // how calmly the camera goes after a shot
constexpr float moreSky = 0.35f;       // a wider view shows where shots fly, not the soil
constexpr int AimingLesson = 2;        // of the tutorial in a battle: the view is closer then

float ShareOfWay(float at, float from, float to) { return Clamp01((at - from) * (1 / (to - from))); }

bool IsAimingLesson() {
    auto tutorial = TutorialController::Instance();
    return tutorial && tutorial->inGameTutorialIndex == AimingLesson;
}

// None while the castle has no markers that would tell.
std::optional<Rect> BoxOf(Ref<CastleManager> castle) {
    if (!castle) return {};
    Vec2 x = castle->GetMinMaxX(), y = castle->GetMinMaxY();
    if (!std::isfinite(x.x) || !std::isfinite(x.y) || !std::isfinite(y.x) || !std::isfinite(y.y)) return {};
    return Rect::FromCorners({x.x, y.x}, {x.y, y.y});
}

std::optional<Rect> BoxAround(const std::vector<Vec2>& points) {
    if (points.empty()) return {};
    Rect box{points[0].x, points[0].y, 0, 0};
    for (Vec2 point : points) box = box.Joined({point.x, point.y, 0, 0});
    return box;
}

}  // namespace

void CameraController::OnInitialized() {
    if (!mainCamera) mainCamera = Camera::Main();
    if (!targetCamera) {
        TesLog::LogError("CameraController: targetCamera (gameplay vcam) is not assigned.", *this);
        return SetEnabled(false);
    }
    SetActiveGameplayCamera();
    targetPosition = targetCamera->Place().Position();
    targetSize = targetCamera->size;
    if (fullScreenCamera) fullScreenCamera->Object()->SetActive(false);
    framedScreen = Canvas::ScreenSize();
}

void CameraController::OnLateFrame() {
    const bool isReshaped = std::exchange(framedScreen, Canvas::ScreenSize()) != Canvas::ScreenSize();
    if (isReshaped && goal) FitGoal();
    if (auto panels = PanelController::Instance(); panels && panels->IsCastleShown()) {
        if (isReshaped) FrameBesidePanel(true);
        return;
    }
    positionTween.Kill();
    sizeTween.Kill();
    UpdateFullScreenCamera();
    if (!targetCamera) return;
    if (followProjectile)
        FollowShot();
    else
        FollowTarget();
}

float CameraController::Aspect() const {
    if (mainCamera) return mainCamera->Aspect();
    return Canvas::ScreenSize().x / Canvas::ScreenSize().y;
}

void CameraController::SetActiveGameplayCamera() {
    if (targetCamera) targetCamera->Object()->SetActive(true);
}

void CameraController::StopFollowing() {
    followProjectile = false;
    isPlayerAiming = false;
    SetActiveGameplayCamera();
}

void CameraController::JumpToTarget() {
    targetCamera->Place().SetPosition(targetPosition);
    targetCamera->size = targetSize;
}

void CameraController::EaseTo(Vec3 position, float size, float seconds) {
    seconds = std::max(seconds, 0.0001f);
    Transform& place = targetCamera->Place();
    place.SetPosition(SmoothDamp(place.Position(), position, moveSpeedRef, seconds, Time::Delta()));
    targetCamera->size = SmoothDamp(targetCamera->size, size, ortoSizeRef, seconds, Time::Delta());
}

// Leans towards the enemy while the player draws, so that both ends of the shot can be seen.
void CameraController::FollowTarget() {
    Vec3 position = targetPosition;
    float size = targetSize * (IsAimingLesson() ? 0.8f : 1);
    auto aim = ProjectileController::Instance();
    auto battle = BattleController::Instance();
    if (isPlayerAiming && aim && battle && battle->castles[1]) {
        float draw = ShareOfWay(aim->shootFactor, 0, 0.3f);
        if (IsAimingLesson()) draw *= 0.75f;
        Vec3 enemy = battle->castles[1]->Place().Position() + Vec3{0, 2.5f};
        Vec3 towards = (enemy - aim->firingPosition).Normalized();
        position += Vec3(towards.XY()) * (maxPlayerAimingOffset * draw);
        auto units = UnitsController::Instance();
        bool isSniper = units && units->GetSelectedPlayerUnitID() == "Sniper";
        const float wider = draw * (isSniper ? maxPlayerAimingDistanceSniper : maxPlayerAimingDistance);
        size += wider;
        position.y += moreSky * wider;
    }
    EaseTo(position, size, moveSpeed);
}

std::optional<float> CameraController::GetClosestProjectile() const {
    if (!ShotsInAir::instance) return {};
    std::optional<float> closest;
    for (const auto& projectile : ShotsInAir::instance->projectiles) {
        if (!projectile) continue;
        float x = projectile->transform.Position().x;
        if (!closest || std::abs(x - targetBound) < std::abs(*closest - targetBound)) closest = x;
    }
    return closest;
}

void CameraController::TriggerShoot(float bound, Ref<CastleManager> targetCastle) {
    if (followProjectile || !targetCamera) return;
    tempTargetCastle = targetCastle;
    targetBound = bound - 1;
    startXPos = targetCamera->Place().Position().x;
    startOrtoSize = targetCamera->size;
    CastlePosition(targetCastle, 0.3f);
    // Until the shot is in the air, the camera waits where it is.
    projectileFollowPos = targetCamera->Place().Position();
    tempOrtoSize = startOrtoSize;
    firstTimeProjectile = true;
    followProjectile = true;
}

// One swoop: widest half way, closer on arrival, never backwards.
void CameraController::FollowShot() {
    if (startTest) startTest->transform.SetPosition({startXPos, 0});
    if (targetTest) targetTest->transform.SetPosition({targetBound, 0});
    if (std::optional<float> shot = GetClosestProjectile()) {
        float way = ShareOfWay(*shot, startXPos, targetBound);
        Vec3 camera = targetCamera->Place().Position();
        Vec3 position =
            LerpUnclamped(Vec3{startXPos, camera.y, camera.z}, Vec3{targetPosition.x, targetPosition.y, camera.z}, way);
        float size = way < 0.5f ? Remap(way, 0, 0.5f, startOrtoSize, 1.75f * targetSize)
                                : Remap(way, 0.5f, 1, 1.75f * targetSize, 1.25f * targetSize);
        PlayingSide side = tempTargetCastle ? tempTargetCastle->playingSide : PlayingSide::None;
        bool isAhead = (side == PlayingSide::Player && position.x < projectileFollowPos.x) ||
                       (side == PlayingSide::Enemy && position.x > projectileFollowPos.x);
        if (firstTimeProjectile || isAhead) {
            projectileFollowPos = position;
            tempOrtoSize = size;
        }
        firstTimeProjectile = false;
    }
    EaseTo(projectileFollowPos, tempOrtoSize, FollowSeconds);
}

std::optional<Rect> CameraController::BoxOfBothCastles() {
    auto battle = BattleController::Instance();
    if (!battle) return {};
    auto left = BoxOf(battle->castles[0]), right = BoxOf(battle->castles[1]);
    if (!left || !right) return {};
    return left->Joined(*right);
}

void CameraController::UpdateFullScreenCamera() {
    if (!fullScreenCamera) return;
    auto box = BoxOfBothCastles();
    if (!box) return;
    Transform& place = fullScreenCamera->Place();
    place.SetPosition({box->Centre().x, box->Centre().y + yOffset, place.Position().z});
    fullScreenCamera->size = std::max(box->height / 2, box->width / 2 / Aspect()) + padding + 2;
}

void CameraController::CastlePosition(Ref<CastleManager> castle, float speed, float customPadding, float customYOffset,
                                      float customXOffset, bool instant) {
    if (!targetCamera) return TesLog::LogWarning("CastlePosition: targetCamera is null", *this);
    StopFollowing();
    if (auto box = BoxOf(castle))
        Frame({*box, padding + customPadding, {customXOffset, yOffset + customYOffset}}, speed, instant);
}

void CameraController::ShowBothCastles() {
    if (!targetCamera) return;
    StopFollowing();
    if (auto box = BoxOfBothCastles()) Frame({*box, padding, {0, yOffset}}, moveSpeed, true);
}

void CameraController::SetCustomCameraData(Vec3 position, float ortoSize, float speed, bool isPlayer) {
    if (!targetCamera) return;
    StopFollowing();
    isPlayerAiming = isPlayer;
    goal.reset();
    targetPosition = {position.x, position.y, targetCamera->Place().Position().z};
    targetSize = ortoSize;
    moveSpeed = speed;
    if (speed <= 0) JumpToTarget();
}

void CameraController::Frame(const Goal& newGoal, float speed, bool instant) {
    goal = newGoal;
    FitGoal();
    moveSpeed = speed;
    if (speed <= 0 || instant) JumpToTarget();
}

void CameraController::FitGoal() {
    const float margin = std::max(std::min(goal->screenX, 1 - goal->screenX), 0.01f);
    const Rect& box = goal->box;
    targetSize = std::max({box.height / 2, box.width / 2 / (margin * 2 * Aspect()), 0.1f}) + goal->padding;
    const float aside = (goal->screenX - 0.5f) * Aspect() * 2 * targetSize;
    targetPosition = {box.Centre() + goal->offset - Vec2{aside, 0}, targetCamera->Place().Position().z};
}

void CameraController::CastlePositionScreenX(Ref<CastleManager> castle, float speed, float screenX, float customPadding,
                                             float customYOffset, bool instant) {
    if (!targetCamera) return TesLog::LogWarning("CastlePositionScreenX: targetCamera is null", *this);
    StopFollowing();
    if (!castle) return;
    auto maker = castle->castleMaker ? castle->castleMaker : castle->Get<CastleMaker>();
    auto bounds = maker ? maker->GetCastleBounds() : nullptr;
    auto box = bounds ? bounds->Bounds() : BoxOf(castle);
    if (box) Frame({*box, customPadding, {0, yOffset + customYOffset}, Clamp01(screenX)}, speed, instant);
}

void CameraController::CastleUnitsPositionScreenX(Ref<CastleManager> castle, float speed, float screenX,
                                                  float customPadding, float customYOffset, bool instant) {
    if (!targetCamera) return TesLog::LogWarning("CastleUnitsPositionScreenX: targetCamera is null", *this);
    if (!castle) return TesLog::LogWarning("CastleUnitsPositionScreenX: castle is null", *this);
    StopFollowing();
    std::vector<Vec2> points;
    if (auto units = UnitsController::Instance())
        for (const auto& unit : units->UnitsOf(castle->playingSide))
            if (unit) points.push_back(unit->Place().Position().XY());
    for (const auto& tombstone : castle->tombstones)
        if (tombstone) points.push_back(tombstone->transform.Position().XY());
    if (auto box = BoxAround(points))
        Frame({*box, customPadding, {0, yOffset + customYOffset}, Clamp01(screenX)}, speed, instant);
    else
        CastlePositionScreenX(castle, speed, screenX, customPadding, customYOffset, instant);
}

void CameraController::EnableFullScreenCamera() {
    for (const auto& group : toDisableOnFullscreen)
        if (group) group->opacity = 0;
    EnableFullScreenCameraIOS();
}

void CameraController::EnableFullScreenCameraIOS() {
    ToggleFullScreenCamera(true);
    fuulScreenCam = true;
}

void CameraController::DisableFullScreenCamera() {
    for (const auto& group : toDisableOnFullscreen)
        if (group) group->opacity = 1;
    DisableFullScreenCameraIOS();
}

void CameraController::DisableFullScreenCameraIOS() {
    ToggleFullScreenCamera(false);
    fuulScreenCam = false;
}

void CameraController::ToggleFullScreenCamera(bool toggle) {
    if (fullScreenCamera) fullScreenCamera->Object()->SetActive(toggle);
}

void CameraController::TriggerMagnifyGlass(bool trigger) {
    if (magnifyingGlass) magnifyingGlass->SetActive(trigger);
}

void CameraController::SetMagnifyGlassSide(bool aimOnLeft, Vec2 aimScreenPos) {
    auto rect = magnifyingGlass ? magnifyingGlass->Get<UiRect>() : nullptr;
    if (!rect || IsTouchOverMagnifyGlass(aimScreenPos)) return;
    if (!glassLayout) glassLayout = {rect->AnchorMin(), rect->AnchorMax(), rect->Pivot(), rect->AnchoredPosition()};
    if (aimOnLeft == magnifyGlassOnRight) return;
    magnifyGlassOnRight = aimOnLeft;
    auto [anchorMin, anchorMax, pivot, position] = *glassLayout;
    if (aimOnLeft) {
        // The anchors change places, so that the lower one stays the lower one.
        std::tie(anchorMin.x, anchorMax.x) = std::pair(1 - anchorMax.x, 1 - anchorMin.x);
        pivot.x = 1 - pivot.x;
        position.x = -position.x;
    }
    rect->SetAnchors(anchorMin, anchorMax);
    rect->SetPivot(pivot);
    rect->SetAnchoredPosition(position);
}

bool CameraController::IsTouchOverMagnifyGlass(Vec2 screenPos) const {
    if (!magnifyingGlass || !magnifyingGlass->IsActiveInHierarchy()) return false;
    if (CanvasGroup::At(*magnifyingGlass).opacity == 0) return false;
    for (const auto& graphic : magnifyingGlass->GetAllInChildren<Graphic>())
        if (graphic->Catches(screenPos)) return true;
    return false;
}
