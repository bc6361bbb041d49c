#include "home/progression/training/ui_trainer_item.h"

#include "core/localization/localization.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "home/progression/training/trainer_info_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "home/progression/training/unit_upgrading_panel.h"
#include "home/workshop/works/engineer_card.h"
#include "home/workshop/works/remaining_time.h"
#include "player/cards/card_controller.h"
#include "sdk/network_date_time.h"
#include "ui/panel_controller.h"

void UITrainerItem::SetData(const TrainerData& trainerData) {
    auto trainers = TrainersController::Instance();
    trainerIndex = trainers->GetTrainerIndex(trainerData);
    unlocked = trainerData.unlocked;
    for (const auto& image : {trainerImage, unavailableTrainerImage})
        if (image) image->SetSprite(trainers->GetTrainerVisualData(trainerIndex).trainerIcon);
    SetVisuals(trainerData.level);
    availableHolder->SetActive(unlocked);
    unavailableHolder->SetActive(!unlocked);
    unlockAtArena->SetActive(!unlocked);
    unlockAtArenaText->SetText(Quillon::Distribution::Localization::GetTranslation("generic_arena") + " " +
                               std::to_string(trainerData.unlockAtArena + 1));
    RefreshEndTime();
}

void UITrainerItem::SetVisuals(int level) const {
    EngineerCard::Tint(trainerBg, level);
    if (levelText) levelText->SetText(EngineerCard::LevelText(level));
}

void UITrainerItem::RefreshEndTime() {
    auto jobs = TimedUnitsUpgradeController::Instance();
    const auto unit = unlocked ? jobs->GetTrainerUpgradingUnitId(trainerIndex) : nullptr;
    const TimeSpan left =
        unit ? jobs->GetUnitUpgradingData(*unit)->endTrainingTime - Mistvale::NetworkDateTime::Now() : TimeSpan();
    infoIcon->SetActive(unlocked && !unit);
    ToggleTimeInfo(left > TimeSpan());
    if (left > TimeSpan()) timeLeftField->SetText(RemainingTime::Clock(left));
}

void UITrainerItem::OpenTrainerInfo() {
    if (!unlocked) return;
    auto panels = PanelController::Instance();
    if (const auto unit = TimedUnitsUpgradeController::Instance()->GetTrainerUpgradingUnitId(trainerIndex)) {
        auto training = panels->GetPanel<UnitUpgradingPanel>();
        if (!training) return;
        panels->OpenSinglePanel(training);
        return training->SetData(CardController::Instance()->GetUnitCardData(*unit));
    }
    auto info = panels->GetPanel<TrainerInfoPanel>();
    if (!info) return;
    panels->OpenSinglePanel(info);
    info->SetData(TrainersController::Instance()->GetTrainerData(trainerIndex));
}
