#include "home/workshop/works/ui_engineer_panel.h"

#include "home/workshop/editor/building_part_info_panel.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_building_in_progress_panel.h"

void UIEngineerPanel::SetData(int index) {
    if (index < 0) return;
    engineerIndex = index;
    auto engineers = EngineersController::Instance();
    card.Show(engineers->GetEngineerData(index), engineers->GetEngineerVisualData(index).engineerIcon);
}

// What the engineer has learnt makes the works around this card shorter.
void UIEngineerPanel::TriggerUpgrade() {
    if (!card.LevelUp(engineerIndex, "建造师升级")) return;
    SetData(engineerIndex);
    if (auto info = GetInParents<BuildingPartInfoPanel>()) info->RefreshData();
    if (auto job = GetInParents<TimedBuildingInProgressPanel>()) job->TriggerReduceTimeParticle();
}
