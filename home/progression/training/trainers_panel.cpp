#include "home/progression/training/trainers_panel.h"

#include "home/progression/training/trainers_controller.h"
#include "player/arenas/arena_progression_controller.h"

void TrainersPanel::Init() {
    Panel::Init();
    if (auto trainers = TrainersController::Instance())
        trainers->OnTrainerLevelUp.Add(this, &TrainersPanel::UpdateTrainers);
}

void TrainersPanel::Open(float animTime, bool animateFade) {
    ToggleBrightBg(false);
    Panel::Open(animTime, animateFade);
    UpdateTrainers();
}

void TrainersPanel::UpdateTrainers() {
    auto trainers = TrainersController::Instance();
    trainers->CanUnlockTrainer(CurrentArena());
    for (size_t i = 0; i < std::min(trainerItems.size(), trainers->trainersData.size()); ++i)
        trainerItems[i]->SetData(trainers->trainersData[i]);
}

void TrainersPanel::RefreshTrainersEndTime() {
    for (const auto& item : trainerItems) item->RefreshEndTime();
}

void TrainersPanel::ToggleBrightBg(bool toggle) {
    if (brightBg) brightBg->SetActive(toggle);
    if (dimmedBg) dimmedBg->SetActive(!toggle);
}
