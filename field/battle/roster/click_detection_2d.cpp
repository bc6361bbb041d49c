#include "field/battle/roster/click_detection_2d.h"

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
    if (touch && touch->phase == Touch::Phase::Ended && touch->strayed <= dragThreshold) Click(touch->position);
}

void ClickDetection2D::Click(Vec2 screenPoint) {
    if (!mainCamera || BattleController::IsCovered()) return;
    auto hit = Physics::At(mainCamera->ScreenToWorld(screenPoint), clickableLayers);
    if (!hit) return;
    auto tutorial = TutorialController::Instance();
    bool isTooEarly =
        tutorial && tutorial->tutorialIndex <= MenuLesson::FirstReward && tutorial->inGameTutorialIndex < 4;
    if (!isTooEarly) UnitsController::Instance()->SelectUnit(hit->Object());
    if (auto clickable = hit->Get<ClickableAgent>()) clickable->OnClicked();
}
