#include "home/workshop/works/engineer_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/engineer_info_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/remaining_time.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"

namespace {

constexpr float nearlyThere = 0.1f;
constexpr float strollingRoom = 3;  // beside the castle
constexpr Vec2 besideTheCell{-0.3f, -1};

}  // namespace

float EngineerManager::Ground() const { return EngineersController::Instance()->engineerYPosition; }

void EngineerManager::Init(int engineerIndex) {
    index = engineerIndex;
    for (int i = 1; i < graphicsHolder->ChildCount(); ++i) {
        graphicsHolder->Child(i)->SetActive(i == index + 1);
        if (i == index + 1) anim = graphicsHolder->Child(i)->Get<Animator>();
    }
    lerpPosition = Place().Position().XY();
    targetPosition = {lerpPosition.x, Ground()};
    SetTargetMoveFactor();
    moveFactor = Random::ForTheEye().Range(0.f, targetMoveFactor);
    if (timerGO) timerGO->SetActive(false);
}

void EngineerManager::SetTargetMoveFactor() { targetMoveFactor = Random::ForTheEye().Range(1.f, 6.f); }

void EngineerManager::SetBuilding(bool trigger, Vec3 position, bool) {
    building = trigger;
    if (building) {
        targetBuildingPos = position.XY() + besideTheCell;
        if (!isJumping) lerpPosition = Place().Position().XY();
        endTime = TimedCastleBuildingController::Instance()->GetEngineersEndTime(index);
        SetTimeText();
    }
    if (timerGO) timerGO->SetActive(building);
}

void EngineerManager::SetWalkInPlace(bool walk) {
    walkInPlace = walk;
    if (anim) anim->Set("walkInPlace", walk);
}

void EngineerManager::SetHoldAtBorder(bool hold, float borderX) {
    if (building) return;
    holdAtBorder = hold;
    lerpPosition = Place().Position().XY();
    targetPosition = {hold ? borderX : lerpPosition.x, Ground()};
    if (hold) {
        moveFactor = 0;
        targetMoveFactor = 999;
    } else {
        SetTargetMoveFactor();
        moveFactor = Random::ForTheEye().Range(0.f, targetMoveFactor);
    }
}

// A tap.
void EngineerManager::DetectClick() {
    auto panels = PanelController::Instance();
    auto jobs = TimedCastleBuildingController::Instance();
    if (!building || !panels || !jobs) return;
    const auto isOpen = [](const auto& panel) { return panel && panel->isOpen; };
    if (!isOpen(panels->GetPanel<CastlePanel>()) || isOpen(panels->GetPanel<BuildingPartInfoPanel>()) ||
        isOpen(panels->GetPanel<TimedBuildingInProgressPanel>()) || isOpen(panels->GetPanel<EngineerInfoPanel>()))
        return;
    jobs->OpenInfoForInProgress(jobs->GetEngineerBuildingTypeIndex(index), jobs->GetEngineerBuildPosition(index),
                                index);
}

void EngineerManager::OnFrame() {
    if (walkInPlace && !building && !isJumping) {
        lerpPosition = targetPosition = Place().Position().XY();
        moveFactor = 0;
        if (scaler) scaler->transform.SetLocalScale(Vec3::One());
        if (!anim) return;
        anim->Set("Jumping", false);
        anim->Set("Building", false);
        anim->Set("Movement", 1);
        return;
    }
    if (building || !holdAtBorder) Wander();
    Move();
    Animate();
    if (building) SetTimeText();
}

void EngineerManager::Wander() {
    moveFactor += Time::Delta();
    if (moveFactor < targetMoveFactor || !SetTargetPosition()) return;
    moveFactor = 0;
    SetTargetMoveFactor();
}

bool EngineerManager::SetTargetPosition() {
    if (!building && (lerpPosition.y > Ground() || holdAtBorder)) return false;
    const Vec2 target{Random::ForTheEye().Range(xBounds.x - strollingRoom, xBounds.y + strollingRoom), Ground()};
    if (EngineersController::Instance()->CheckIfTargetPositionIsTooClose(target)) return false;
    targetPosition = target;
    if (!isJumping) lerpPosition = Place().Position().XY();
    return true;
}

void EngineerManager::Move() {
    if (isJumping) return;
    const float step = moveSpeed * Time::Delta();
    if (building) {
        if (lerpPosition.y < targetBuildingPos.y - nearlyThere) return StartJumpUp(targetBuildingPos);
        lerpPosition = MoveTowards(lerpPosition, targetBuildingPos, step);
    } else {
        if (lerpPosition.y > Ground() + nearlyThere) return StartFallDown(targetPosition);
        lerpPosition = MoveTowards(lerpPosition, targetPosition, step);
    }
    Place().SetPosition(lerpPosition);
}

void EngineerManager::Animate() {
    const bool isUp = lerpPosition.y > Ground();
    const float way = building || isUp ? 0 : Distance(lerpPosition, targetPosition);
    const bool isAtWork = building && !isJumping && Distance(Place().Position().XY(), targetBuildingPos) < nearlyThere;
    if (anim) {
        anim->Set("Jumping", isJumping);
        anim->Set("Movement", !isJumping && way >= nearlyThere);
        anim->Set("Building", isAtWork);
    }
    if (isAtWork)
        Face(targetBuildingPos.x - besideTheCell.x);  // what the hammer hits lies to the right
    else if (building)
        Face(targetBuildingPos.x);
    else if (way >= 0.5f || isUp)
        Face(targetPosition.x);
}

void EngineerManager::Face(float x) {
    if (scaler) scaler->transform.SetLocalScale({x < lerpPosition.x ? -1.f : 1.f, 1, 1});
}

void EngineerManager::SetTimeText() {
    if (timeLeft) timeLeft->SetText(RemainingTime::Clock(endTime - Mistvale::NetworkDateTime::Now()));
}

void EngineerManager::StartJumpUp(Vec2 to) {
    isJumping = true;
    jump.Kill();
    const float way = Distance(lerpPosition, to);
    const float power = std::clamp(0.125f * way * jumpHeight, 0.3f * jumpHeight, jumpHeight);
    const float seconds = std::clamp(0.12f * way, 0.5f * jumpDuration, 1.5f * jumpDuration);
    jump = Tweens::Jump(Object(), Vec3(to), power, seconds).Eased(Ease::OutQuad).OnComplete([this, to] { Land(to); });
}

// A small hop, and down.
void EngineerManager::StartFallDown(Vec2 to) {
    isJumping = true;
    jump.Kill();
    const Vec2 from = lerpPosition;
    const float depth = (from.y - to.y) * 0.15f;
    const float seconds = std::clamp(std::sqrt(depth) + std::abs(from.x - to.x) * 0.05f, 0.4f, 1.2f);
    const Vec3 top{from.x + 0.2f * (to.x - from.x), from.y + std::clamp(depth, 0.5f, 2.f), 0};
    jump = Sequence(this)
               .Append(Tweens::Move(Object(), top, 0.2f * seconds).Eased(Ease::OutQuad))
               .Append(Tweens::Move(Object(), Vec3(to), 0.8f * seconds).Eased(Ease::InQuad))
               .OnComplete([this, to] { Land(to); });
}

void EngineerManager::Land(Vec2 at) {
    isJumping = false;
    lerpPosition = at;
    Place().SetPosition(at);
}
