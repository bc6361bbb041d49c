#pragma once
#include <typeindex>
#include <vector>

#include "core/mono_singleton.h"
#include "engine/math/color.h"
#include "engine/object/task.h"
#include "ui/panel.h"

enum class AsyncUIType;

// Knows all panels of the game scene, and changes from one screen to the next:
//
//     PanelController::Instance()->SetActivePanels({typeid(QuestsPanel)});
//     if (auto forge = PanelController::Find<ForgePanel>()) forge->ForceClose();
class PanelController : public MonoSingleton<PanelController> {
public:
    enum class DefaultColors { Normal, Red, Green };
    struct Colors {
        Color color;
        DefaultColors defaultColor = DefaultColors::Normal;
    };

    // Set by the scene.
    Ref<SceneObject> canvas;  // all panels are somewhere below it
    Ref<UIPanel::Panel> firstPanel;
    Ref<SceneObject> blockerObject;
    std::vector<Colors> colors;

    template <class T>
    Ref<T> GetPanel() const {
        for (const auto& panel : allPanelList)
            if (T* found = dynamic_cast<T*>(panel.Get())) return found;
        return nullptr;
    }

    // None when there is no such panel, or no scene with panels.
    template <class T>
    static Ref<T> Find() {
        auto panels = Instance();
        return panels ? panels->template GetPanel<T>() : nullptr;
    }
    template <class T>
    static bool IsOpen() {
        auto panel = Find<T>();
        return panel && panel->isOpen;
    }

    // Opens exactly these, and closes the others that were opened here. Whatever opens is seen: windows in front of it
    // give way.
    void SetActivePanels(const std::vector<std::type_index>& panelTypes);

    // A panel that is open already stays as it is. One that opened itself is not closed here.
    void OpenSinglePanel(Ref<UIPanel::Panel> panel, float animTime = UIPanel::Panel::FadeSeconds);
    void CloseSinglePanel(Ref<UIPanel::Panel> panel, float animTime = UIPanel::Panel::FadeSeconds);
    template <class T>
    void OpenSinglePanel() {
        if (auto panel = GetPanel<T>()) OpenSinglePanel(panel);
    }
    template <class T>
    void CloseSinglePanel(float animTime = UIPanel::Panel::FadeSeconds) {
        if (auto panel = GetPanel<T>()) CloseSinglePanel(panel, animTime);
    }

    // The same, to be waited for: what opens is there at once, what closes has faded then.
    Task<> OpenSinglePanelAsync(Ref<UIPanel::Panel> panel) {
        return OpenSinglePanelTimeAsync(panel, UIPanel::Panel::FadeSeconds);
    }
    Task<> OpenSinglePanelTimeAsync(Ref<UIPanel::Panel> panel, float animTime);
    Task<> CloseSinglePanelAsync(Ref<UIPanel::Panel> panel, float animTime = UIPanel::Panel::FadeSeconds);
    Task<> SetActivePanelsAsync(std::vector<std::type_index> panelTypes);

    // The windows that are built when somebody asks for them; see GameAsyncLoadController.
    Ref<SceneObject> GetActiveAsyncPanel(AsyncUIType type) const;
    bool IsAsyncPanelActive(AsyncUIType type) const { return bool(GetActiveAsyncPanel(type)); }
    Task<> PreloadAsyncPanel(AsyncUIType type);
    Task<> OpenSingleAsyncPanelAsync(AsyncUIType type, Ref<SceneObject> uiRoot);
    Task<> CloseSingleAsyncPanelAsync(AsyncUIType type, float animTime = UIPanel::Panel::FadeSeconds);
    Task<> SetActiveAsyncPanelsAsync(std::vector<AsyncUIType> types);  // closes all others

    // The last one that was opened here, of those that are open.
    Ref<UIPanel::Panel> Newest() const;

    // Whether one of the open panels shows it.
    bool IsCastleShown() const;

    // Keeps all touches away from the menu, but not from the windows over it.
    void ToggleBlockerObject(bool toggle) { blockerObject->SetActive(toggle); }
    // White, unless the scene has named another one.
    Color GetDefaultColor(DefaultColors color) const;

protected:
    void OnInitialized() override;

private:
    bool IsActive(const Ref<UIPanel::Panel>& panel) const;
    void CloseWindowsInFrontOf(const Ref<UIPanel::Panel>& panel);

    std::vector<Ref<UIPanel::Panel>> allPanelList;     // as they stand in the scene
    std::vector<Ref<UIPanel::Panel>> activePanelList;  // in the order in which they were opened
};
