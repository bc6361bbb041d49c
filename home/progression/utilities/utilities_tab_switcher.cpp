#include "home/progression/utilities/utilities_tab_switcher.h"

#include "home/progression/utilities/utilities_panel.h"
#include "home/retention/tutorial/utilities_tutorial_controller.h"

void UtilityTabItem::OnTabSelected() { GetInParents<UtilitiesTabSwitcher>()->OnTabSelected(index); }

void UtilitiesTabSwitcher::OnTabSelected(int index) {
    for (const auto& tab : tabs) tab->notSelectedGO->SetActive(tab->index != index);
    Get<UtilitiesPanel>()->UpdateCards(index);
    if (auto lesson = UtilitiesTutorialController::Instance()) lesson->OpenedTab(index);
}

void UtilitiesTabSwitcher::ToggleNotifyDotOnTab(int tabIndex, bool on) {
    for (const auto& tab : tabs)
        if (tab->index == tabIndex) tab->notifyDot->SetActive(on);
}
