#include "home/retention/tutorial/timed_unit_tutorial_controller.h"

#include "core/save/save_controller.h"
#include "engine/ui/controls.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "player/cards/card_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel.h"

namespace {

constexpr float longestToWatch = 30;  // seconds
constexpr double shortestToWatch = 1.5;

}  // namespace

void TimedUnitTutorialController::OnWoken() {
    Instance = this;
    TutorialController::onFirstTraining.Add(this, &TimedUnitTutorialController::TriggerTutorial);
}

void TimedUnitTutorialController::OnStarted() {
    if (auto save = SaveController::Instance()) tutorialFinished = save->Load<bool>("TimedUnitUpgradeTutorial", false);
    if (auto cards = CardController::Instance())
        cards->onTargetLevelAssigned.Add(this, &TimedUnitTutorialController::FinishedUpgrading);
}

void TimedUnitTutorialController::TriggerTutorial() {
    if (tutorialFinished) return FinishWithDelay();
    ShowLevelUpButton();
}

void TimedUnitTutorialController::ShowLevelUpButton() {
    if (progress != Progress::Idle || tutorialFinished) return;
    // Nobody is kept waiting for a level that can't be paid.
    if (!CanLevelUp()) return FinishWithDelay();
    progress = Progress::LevelUpShown;
    TutorialController::Instance()->ExposeCustomObject(levelUpElement, PointerPosition::right, 330);
}

bool TimedUnitTutorialController::CanLevelUp() const {
    auto button = levelUpElement ? levelUpElement->Get<Button>() : nullptr;
    return button && levelUpElement->IsActiveInHierarchy() && button->IsInteractable();
}

void TimedUnitTutorialController::OnLevelUpClicked() {
    if (progress != Progress::LevelUpShown) return;
    TutorialController::Instance()->StopExposingCustomObject();
    progress = Progress::Training;
    const float seconds = SecondsOfTraining();
    if (seconds <= 0 || seconds > longestToWatch) return FinishedUpgrading();
    watchedSince = Time::UnscaledNow();
    if (blocker) blocker->SetActive(true);
}

void TimedUnitTutorialController::HurryTraining() {
    auto jobs = TimedUnitsUpgradeController::Instance();
    if (progress != Progress::Training || Time::UnscaledNow() - watchedSince < shortestToWatch) return;
    if (!jobs->unitsUpgrading.empty()) jobs->FullyUpgrade(jobs->unitsUpgrading.back().unitID);
}

float TimedUnitTutorialController::SecondsOfTraining() {
    auto jobs = TimedUnitsUpgradeController::Instance();
    if (!jobs || jobs->unitsUpgrading.empty()) return 0;
    return float((jobs->unitsUpgrading.back().endTrainingTime - Mistvale::NetworkDateTime::Now()).TotalSeconds());
}

void TimedUnitTutorialController::FinishedUpgrading() {
    if (progress != Progress::Training) return;
    progress = Progress::Done;
    if (auto save = SaveController::Instance()) save->Save("TimedUnitUpgradeTutorial", false, true);
    After(0.65, [this] { FinishWithDelay(); });
}

void TimedUnitTutorialController::FinishWithDelay() {
    if (blocker) blocker->SetActive(false);
    for (int step : {MenuLesson::FirstLevel, MenuLesson::LeaveCard})
        TutorialController::Instance()->CompleteTutorial(step, true);
}

// Who closes the window without a level is led back to it.
void TimedUnitTutorialController::OnFrame() {
    if (progress != Progress::LevelUpShown) return;
    const auto window = levelUpElement->GetInParents<UIPanel::Panel>();
    if (!window || window->isOpen) return;
    progress = Progress::Idle;
    TutorialController::Instance()->StopExposingCustomObject();
    TutorialController::Instance()->SetTutorial();
}
