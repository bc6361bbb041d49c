#include "field/battle/roster/click_detection_2d.h"

#include <utility>

#include "core/tes_log.h"
#include "engine/draw/camera.h"
#include "engine/physics/physics.h"
#include "field/battle/battle_controller.h"
#include "field/battle/roster/clickable_agent.h"
#include "field/battle/roster/units_controller.h"
#include "player/lessons/tutorial_controller.h"

void ClickDetection2D::OnWoken() {
    mainCamera = Camera::Main();
    if (!mainCamera) TesLog::LogError("ClickDetection2D: no MainCamera tagged in the scene!", *this);
}

void ClickDetection2D::OnFrame() {
    const Touch* touch = Input::First();
    if (!touch || !touch->isInWorld || !mainCamera) return;
    // By its end the view may have glided on to the last one that was chosen.
    if (touch->phase == Touch::Phase::Began)
        touched = Physics::At(mainCamera->ScreenToWorld(touch->position), clickableLayers);
    if (!touch->IsOver()) return;
    const auto hit = std::exchange(touched, nullptr);
    if (hit && touch->phase == Touch::Phase::Ended && touch->strayed <= dragThreshold) Click(*hit);
}

void ClickDetection2D::Click(const Collider& hit) {
    if (BattleController::IsCovered()) return;
    auto tutorial = TutorialController::Instance();
    bool isTooEarly =
        tutorial && tutorial->tutorialIndex <= MenuLesson::FirstReward && tutorial->inGameTutorialIndex < 4;
    if (!isTooEarly) UnitsController::Instance()->SelectUnit(hit.Object());
    if (auto clickable = hit.Get<ClickableAgent>()) clickable->OnClicked();
}
