#include "ui/panel_controller.h"

#include <algorithm>

#include "ui/pop_up.h"

namespace {

// Its place among its neighbours and among those of all that it stands in: what comes later covers what came before.
std::vector<int> PlaceOnScreen(const SceneObject& object) {
    std::vector<int> place;
    for (auto at = &object; at->Parent(); at = at->Parent()) place.push_back(at->SiblingIndex());
    std::ranges::reverse(place);
    return place;
}

}  // namespace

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
    CloseWindowsInFrontOf(panel);
    if (IsActive(panel)) return;
    activePanelList.push_back(panel);
    panel->Open(animTime, true);
}

void PanelController::CloseSinglePanel(Ref<UIPanel::Panel> panel, float animTime) {
    if (!IsActive(panel)) return;
    std::erase(activePanelList, panel);
    panel->Close(animTime, true);
}

// Not those that belong to it.
void PanelController::CloseWindowsInFrontOf(const Ref<UIPanel::Panel>& panel) {
    const auto place = PlaceOnScreen(*panel->Object());
    for (const auto& window : canvas->GetAllInChildren<PopUp>())
        if (window->isOpen && PlaceOnScreen(*window->Object()) > place &&
            window->GetInParents<UIPanel::Panel>() != panel)
            window->Close();
}

bool PanelController::IsActive(const Ref<UIPanel::Panel>& panel) const {
    return std::find(activePanelList.begin(), activePanelList.end(), panel) != activePanelList.end();
}

bool PanelController::IsCastleShown() const {
    return std::ranges::any_of(allPanelList, [](const auto& panel) { return panel->isOpen && panel->ShowsCastle(); });
}

Color PanelController::GetDefaultColor(DefaultColors color) const {
    for (const Colors& named : colors)
        if (named.defaultColor == color) return named.color;
    return Color::White();
}
