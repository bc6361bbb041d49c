#include "ui/panel_controller.h"

#include <algorithm>

void PanelController::OnInitialized() {
    allPanelList = canvas->GetAllInChildren<UIPanel::Panel>(SceneObject::Inactive::Included);
    std::erase_if(allPanelList, [](const auto& panel) { return !panel->IsInPlay(); });
    for (const auto& panel : allPanelList) panel->Init();
    if (firstPanel) OpenSinglePanel(firstPanel);
}

void PanelController::SetActivePanels(const std::vector<std::type_index>& panelTypes) {
    for (const auto& panel : allPanelList) {
        const UIPanel::Panel& itself = *panel;
        bool isListed = std::find(panelTypes.begin(), panelTypes.end(), typeid(itself)) != panelTypes.end();
        if (isListed)
            OpenSinglePanel(panel);
        else if (!panel->alwaysOpen)
            CloseSinglePanel(panel);
    }
}

void PanelController::OpenSinglePanel(Ref<UIPanel::Panel> panel, float animTime) {
    if (IsActive(panel)) return;
    activePanelList.push_back(panel);
    panel->Open(animTime, true);
}

void PanelController::CloseSinglePanel(Ref<UIPanel::Panel> panel, float animTime) {
    if (!IsActive(panel)) return;
    std::erase(activePanelList, panel);
    panel->Close(animTime, true);
}

bool PanelController::IsActive(const Ref<UIPanel::Panel>& panel) const {
    return std::find(activePanelList.begin(), activePanelList.end(), panel) != activePanelList.end();
}

// Some close by themselves.
Ref<UIPanel::Panel> PanelController::Newest() const {
    const auto newest =
        std::find_if(activePanelList.rbegin(), activePanelList.rend(), [](const auto& panel) { return panel->isOpen; });
    return newest == activePanelList.rend() ? nullptr : *newest;
}

bool PanelController::IsCastleShown() const {
    return std::ranges::any_of(allPanelList, [](const auto& panel) { return panel->isOpen && panel->ShowsCastle(); });
}

Color PanelController::GetDefaultColor(DefaultColors color) const {
    for (const Colors& named : colors)
        if (named.defaultColor == color) return named.color;
    return Color::White();
}
