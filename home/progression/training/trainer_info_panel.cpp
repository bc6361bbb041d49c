#include "home/progression/training/trainer_info_panel.h"

#include "core/sound_players/sound_controller.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/training/trainers_controller.h"
#include "home/workshop/works/engineer_card.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

void TrainerInfoPanel::SetData(const TrainerData& trainerData) {
    if (titleField) titleField->SetText(trainerData.trainerNameCN);
    uiTrainerPanel->SetData(TrainersController::Instance()->GetTrainerIndex(trainerData));
}

void TrainerInfoPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

void NewTrainerPanel::SetData(const TrainerVisualData& trainerVisualData) {
    SoundController::Play(SoundType::ChestReward);
    VibrationsController::VibrateMedium();
    const auto trainer = TrainersController::Instance()->GetTrainerData(trainerVisualData.trainerName);
    if (trainer && trainerNameText) trainerNameText->SetText(trainer->trainerNameCN);
    if (trainerIcon) trainerIcon->SetSprite(trainerVisualData.trainerIcon);
    EngineerCard::Tint(trainerBg, 0);
}
