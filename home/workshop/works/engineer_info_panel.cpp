#include "home/workshop/works/engineer_info_panel.h"

#include "home/workshop/works/engineers_controller.h"
#include "ui/panel_controller.h"

void EngineerInfoPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

void EngineerInfoPanel::SetData(const EngineerData& ed) {
    engineerName = ed.engineerName;
    const auto looks = EngineersController::Instance()->GetEngineerVisualData(engineerName);
    card.Show(ed, looks ? looks->engineerIcon : nullptr);
}

void EngineerInfoPanel::TriggerUpgrade() {
    auto engineers = EngineersController::Instance();
    const auto shown = engineers->GetEngineerData(engineerName);
    if (!shown || !card.LevelUp(engineers->GetEngineerIndex(*shown), "升级建造师")) return;
    SetData(*shown);
}

void EngineerInfoPanel::MoveToFixedScreenPostition(int index) {
    static constexpr float heights[] = {330, 160, -9, -130};
    if (!contentParent) return;
    Vec3 place = contentParent->transform.LocalPosition();
    place.y = index >= 0 && index < 4 ? heights[index] : 0;
    contentParent->transform.SetLocalPosition(place);
}
