#include "home/retention/profile/profile_icon_entry.h"

#include <algorithm>

#include "home/retention/profile/icon_selection_panel.h"
#include "player/career/profile_info_controller.h"
#include "ui/panel_controller.h"

void ProfileIconEntry::SetData(int orderIndex) {
    ProfileIcon::SetData(orderIndex);
    const bool isUnlocked = ProfileInfoController::Instance()->IconUnlocked(cachedId);
    if (auto* picture = dynamic_cast<Tessaro::Icon*>(icon.Get())) picture->SetGrey(!isUnlocked);
    ToggleSelected();
    ToggleNotifyDot(true);
}

void ProfileIconEntry::ToggleSelected() {
    for (const auto& object : selectedObjects)
        object->SetActive(cachedId == ProfileInfoController::Instance()->GetEquippedIconData().id);
}

void ProfileIconEntry::ToggleNotifyDot(bool toggle) {
    const auto& fresh = ProfileInfoController::Instance()->GetNewlyUnlockedIcons();
    if (notifyDot) notifyDot->SetActive(toggle && std::ranges::count(fresh, cachedId));
}

void ProfileIconEntry::OnSelected() {
    auto profile = ProfileInfoController::Instance();
    auto panel = PanelController::Find<IconSelectionPanel>();
    if (!profile->IconUnlocked(cachedId)) return panel->ShowUnlockCondition(cachedId);
    if (profile->SetEquippedIcon(cachedId)) {
        profile->RemoveFromNewlyUnlocked(cachedId);
        panel->UpdateEntries();
    }
    panel->HideUnlockCondition();
}
