#include "home/progression/training/ui_trainer_panel.h"

#include "core/sound_players/sound_controller.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/works/engineer_card.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "ui/vibrations_controller.h"

void UITrainerPanel::SetData(int index) {
    if (index < 0) return;
    trainerIndex = index;
    auto trainers = TrainersController::Instance();
    const TrainerData& trainer = trainers->GetTrainerData(index);
    const bool canLearn = trainer.level < TrainersController::HighestLevel;
    levelText->SetText(EngineerCard::LevelText(trainer.level));
    trainerNameText->SetText(trainer.trainerNameCN);
    trainerSpeedText->SetText(EngineerCard::SpeedText(trainers->GetSpeed(trainer.level), canLearn));
    gemsLevelUpHolder->SetActive(canLearn);
    maxLevelHolder->SetActive(!canLearn);
    trainerImage->SetSprite(trainers->GetTrainerVisualData(index).trainerIcon);
    SetTrainerBackground(trainer.level);
    PriceText::Show(gemsToUpgradeText, trainers->GetGemsNeededToUpgrade(trainer.level), CurrencyType::Gems);
}

void UITrainerPanel::SetTrainerBackground(int level) const { EngineerCard::Tint(trainerBg, level); }

void UITrainerPanel::TriggerUpgrade() {
    auto trainers = TrainersController::Instance();
    const int level = trainers->GetTrainerData(trainerIndex).level;
    if (level >= TrainersController::HighestLevel) return;
    const int price = trainers->GetGemsNeededToUpgrade(level);
    if (!CurrencyController::Instance()->Pay({.gems = price}, PlacementType::Engineer_Upgrading)) return;
    trainers->LevelUpTrainer(trainerIndex, price);
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(price, "训练师升级");
    VibrationsController::VibrateSoft();
    SoundController::Play(SoundType::Upgrade);
    ForgeExpParticlePanel::Reward(gemsLevelUpHolder);
    SetData(trainerIndex);
    if (auto training = GetInParents<UnitUpgradingPanel>()) training->TriggerReduceTimeParticle();
    if (auto job = GetInParents<TimedBuildingInProgressPanel>()) job->TriggerReduceTimeParticle();
}
