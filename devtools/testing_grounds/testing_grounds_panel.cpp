#include "devtools/testing_grounds/testing_grounds_panel.h"

#include "devtools/testing_grounds/unit_destruction_testing_grounds_balance_overrides.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_harness.h"
#include "devtools/testing_grounds/unit_destruction_testing_grounds_runner.h"
#include "engine/base/format.h"
#include "field/combat/units/agent.h"
#include "home/shell/top_bar_panel.h"
#include "player/catalogue/units_holder.h"
#include "ui/panel_controller.h"

using Balance = UnitDestructionTestingGroundsBalanceOverrides;

void TestingGroundsPanel::Open() {
    if (!harness->lanes.empty()) return;
    if (harness->selectedUnitIds.empty())
        for (const auto& unit : UnitsHolder::Instance()->units) harness->selectedUnitIds.insert(unit->cardID);
    // The menu comes back with the next scene.
    PanelController::Instance()->SetActivePanels({});
    PanelController::Find<TopBarPanel>()->Object()->SetActive(false);
    Object()->SetActive(true);
    harness->onLaneSelected.Add(this, &TestingGroundsPanel::ShowLane);
    auto params = firstRun;
    params.unitIdsToSpawn.emplace(harness->selectedUnitIds.begin(), harness->selectedUnitIds.end());
    harness->runner->Run(params);
}

void TestingGroundsPanel::ToggleUnit(const std::string& cardId) {
    auto& selected = harness->selectedUnitIds;
    const bool isSelected = selected.erase(cardId) == 0;
    if (isSelected) selected.insert(cardId);
    unitIconOutlines.at(cardId)->SetActive(isSelected);
    if (isSelected) harness->SelectLaneByUnitId(cardId);
}

void TestingGroundsPanel::ShowLane() {
    selectedUnitLabel->SetText(harness->GetSelectedUnitLabelText());
    const auto& params = *harness->runner->lastParams;
    unitLevel->SetText(std::to_string(harness->SelectedUnit()->level + 1));
    castleTier->SetText(std::to_string(params.castleTier));
    castleWidthChunks->SetText(std::to_string(params.castleWidthChunks));
    castleHeightChunks->SetText(std::to_string(params.castleHeightChunks));
    ShowNumbers();
}

void TestingGroundsPanel::ShowNumbers() {
    numbers.Show(UnitBalanceOverride::FromUnitData(*harness->SelectedUnit()->unitData));
}

void TestingGroundsPanel::TryNumbers(std::string) {
    if (!harness->SelectedUnit()) return;
    const UnitData& unit = *harness->SelectedUnit()->unitData;
    Balance::SetOverride(unit.cardID, numbers.Read(UnitBalanceOverride::FromUnitData(unit)));
    harness->runner->ReapplyBalanceOverrides();
    harness->SelectLaneByIndex(harness->index);  // takes aim with them
}

void TestingGroundsPanel::ForgetNumbers() {
    if (!harness->SelectedUnit()) return;
    Balance::RemoveOverride(harness->SelectedUnit()->unitData->cardID);
    harness->runner->ReapplyBalanceOverrides();
    harness->SelectLaneByIndex(harness->index);
}

void TestingGroundsPanel::ChangeUnitLevel(std::string) {
    if (const auto level = WrittenNumber<int>(unitLevel)) harness->runner->InitLevelsForSpawnedUnits(*level);
    ShowLane();
}

void TestingGroundsPanel::ChangeCastles(std::string) {
    auto params = *harness->runner->lastParams;
    params.castleTier = WrittenNumber<int>(castleTier).value_or(params.castleTier);
    params.castleWidthChunks = WrittenNumber<int>(castleWidthChunks).value_or(params.castleWidthChunks);
    params.castleHeightChunks = WrittenNumber<int>(castleHeightChunks).value_or(params.castleHeightChunks);
    params.matchWidth = false;
    harness->runner->Run(params);
}

void TestingGroundsPanel::OnFrame() {
    const auto castle = harness->TryGetSelectedCastleHealthPercent();
    castleLabel->SetText(castle ? Format("Castle {0:F1}%", castle->percent) : "");
}
