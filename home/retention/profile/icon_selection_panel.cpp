#include "home/retention/profile/icon_selection_panel.h"

#include "home/retention/profile/icon_unlock_condition_display_handler.h"
#include "home/retention/profile/profile_icon_entry.h"
#include "home/retention/profile/profile_info_panel.h"
#include "player/career/profile_info_controller.h"
#include "ui/panel_controller.h"

void IconSelectionPanel::Open(float animTime, bool) {
    Panel::Open(animTime, false);
    if (entries.empty()) PrepareEntries();
    UpdateEntries();
}

void IconSelectionPanel::Close(float animTime, bool) {
    Panel::Close(animTime, false);
    HideUnlockCondition();
}

void IconSelectionPanel::PrepareEntries() {
    for (int i = 0; i < ProfileInfoController::Instance()->GetProfileIconsCount(); ++i) {
        auto cell = Instantiate(iconPrefab, gridTransform);
        cell->SetActive(true);
        entries.push_back(cell->Get<ProfileIconEntry>());
    }
}

void IconSelectionPanel::UpdateEntries() {
    for (size_t i = 0; i < entries.size(); ++i) entries[i]->SetData(int(i));
}

void IconSelectionPanel::UpdateSelected() {
    for (const auto& entry : entries) entry->ToggleSelected();
}

void IconSelectionPanel::ForceClose() {
    ProfileInfoController::Instance()->ClearNewlyUnlockedIconsList();
    if (auto profile = PanelController::Find<ProfileInfoPanel>()) profile->UpdateProfileIcon();
    PanelController::Instance()->CloseSinglePanel(this);
}

void IconSelectionPanel::ShowUnlockCondition(const std::string& id) {
    iconUnlockConditionDisplayHandler->SetData(ProfileInfoController::Instance()->GetProfileIconData(id));
    iconUnlockConditionDisplayHandler->ToggleOn();
}

void IconSelectionPanel::HideUnlockCondition() {
    if (iconUnlockConditionDisplayHandler) iconUnlockConditionDisplayHandler->ToggleOff();
}
