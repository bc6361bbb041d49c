#include "ui/panel_controller.h"

#include <algorithm>

#include "ui/game_async_load_controller.h"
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

// To be waited for.

Task<> PanelController::OpenSinglePanelTimeAsync(Ref<UIPanel::Panel> panel, float animTime) {
    OpenSinglePanel(panel, animTime);
    co_return;
}

Task<> PanelController::CloseSinglePanelAsync(Ref<UIPanel::Panel> panel, float animTime) {
    if (!IsActive(panel)) co_return;
    CloseSinglePanel(panel, animTime);
    co_await Seconds(animTime);
}

Task<> PanelController::SetActivePanelsAsync(std::vector<std::type_index> panelTypes) {
    const auto before = activePanelList;
    SetActivePanels(panelTypes);
    if (!std::ranges::all_of(before, [this](const auto& panel) { return IsActive(panel); }))
        co_await Seconds(UIPanel::Panel::FadeSeconds);
}

// Built on demand.

Ref<SceneObject> PanelController::GetActiveAsyncPanel(AsyncUIType type) const {
    auto loader = GameAsyncLoadController::Instance();
    auto window = loader ? loader->GetUI(type) : nullptr;
    return window && window->IsActiveInHierarchy() ? window : nullptr;
}

Task<> PanelController::PreloadAsyncPanel(AsyncUIType type) {
    auto loader = GameAsyncLoadController::Instance();
    co_await loader->ShowUI(type, loader->defaultUIRoot);
}

Task<> PanelController::OpenSingleAsyncPanelAsync(AsyncUIType type, Ref<SceneObject> uiRoot) {
    if (IsAsyncPanelActive(type)) co_return;
    Ref<SceneObject> window = co_await GameAsyncLoadController::Instance()->ShowUI(type, uiRoot);
    if (!window) co_return;
    window->SetActive(true);
    if (auto panel = window->Get<UIPanel::Panel>()) panel->Open();
}

Task<> PanelController::CloseSingleAsyncPanelAsync(AsyncUIType type, float animTime) {
    auto window = GetActiveAsyncPanel(type);
    if (!window) co_return;
    if (auto panel = window->Get<UIPanel::Panel>()) {
        panel->Close(animTime);
        co_await Seconds(animTime);
    }
    GameAsyncLoadController::Instance()->HideUI(type);
}

Task<> PanelController::SetActiveAsyncPanelsAsync(std::vector<AsyncUIType> types) {
    std::vector<Task<>> closing;
    for (int type = 0; type <= int(AsyncUIType::SharePopupPanel); ++type)
        if (std::ranges::find(types, AsyncUIType(type)) == types.end())
            closing.push_back(CloseSingleAsyncPanelAsync(AsyncUIType(type)));
    co_await All(std::move(closing));
}
