#include "devtools/cheats_panel.h"

#include "home/progression/utilities/helper_item_info_panel.h"
#include "ui/panel_controller.h"

void CheatsPanel::Open(float animTime, bool) {
    Panel::Open(animTime, false);
    auto panels = PanelController::Instance();
    auto info = panels->GetPanel<HelperItemInfoPanel>();
    if (info && info->isOpen) panels->CloseSinglePanel(info);
}
