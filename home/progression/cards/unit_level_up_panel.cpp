#include "home/progression/cards/unit_level_up_panel.h"

#include "engine/ui/layout.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/training/trainers_controller.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

void UnitLevelUpPanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    TrainersController::Instance()->OnTrainerLevelUp.Add(this, &UnitLevelUpPanel::RefreshSetData);
    CardController::Instance()->onTargetLevelAssigned.Add(this, &UnitLevelUpPanel::RefreshSetData);
}

void UnitLevelUpPanel::Close(float animTime, bool animateFade) {
    if (isOpen) {
        TrainersController::Instance()->OnTrainerLevelUp.Remove(this, &UnitLevelUpPanel::RefreshSetData);
        CardController::Instance()->onTargetLevelAssigned.Remove(this, &UnitLevelUpPanel::RefreshSetData);
    }
    Panel::Close(animTime, animateFade);
}

void UnitLevelUpPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

void UnitLevelUpPanel::SetData(const MenuUnitItem::Card& data) {
    cachedUnitCardData = data;
    auto cards = CardController::Instance();
    // The last level has no offer behind it.
    if (data->level >= cards->GetUnitMaxLevel()) return ForceClose();
    const int trainer = TrainersController::Instance()->GetAvaiableTrainer();
    noTrainerAvailableGO->SetActive(trainer < 0);
    uiTrainerPanel->Object()->SetActive(trainer >= 0);
    uiTrainerPanel->SetData(trainer);
    normalUpgradeOption->SetData(data, 1, trainer);
    const int levels = cards->GetMaxUpgradeLevels(data);
    maxUpgradeOption->Object()->SetActive(levels >= 2);
    if (levels >= 2) maxUpgradeOption->SetData(data, levels, trainer);
    const int pieces = data->unusedPieces + CurrencyController::Instance()->GetAmount(CurrencyType::WildCard);
    wayToPieces->SetActive(pieces < cards->GetRequiredPiecesForUpgrade(data->level));
    if (auto line = wayToPieces->Parent()->Get<LayoutGroup>()) line->LayOutSoon();
}

void UnitLevelUpPanel::LevelUp(bool isFromRV) { PanelController::Find<UnitPanel>()->OnLevelUpClicked(isFromRV); }
void UnitLevelUpPanel::OnMaxLevelUpgradeButtonClicked() { PanelController::Find<UnitPanel>()->OnMaxLevelUpClicked(); }
