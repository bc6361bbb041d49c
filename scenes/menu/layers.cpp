#include "scenes/menu/layers.h"

#include "home/match/main_menu_controller.h"
#include "scenes/kit/find.h"
#include "ui/panel_controller.h"

namespace {

constexpr const char* menuName = "MenuUI";

void MakeLayers(Ui canvas, const Ref<MainMenuController>& match) {
    const Ui menu = canvas.Box(menuName).Fill();
    for (MenuLayer layer{}; layer < MenuLayer::Count; layer = MenuLayer(int(layer) + 1)) {
        auto box = (layer < MenuLayer::Battle ? menu : canvas).Box("Layer").Fill();
        if (layer != MenuLayer::Battle) continue;
        box.Hidden();
        if (match) match->inGameUI = box.Object();
    }
    if (match) match->mainMenuUI = menu.Object();
}

}  // namespace

Ui On(const Ref<SceneObject>& controllers, MenuLayer layer) {
    const auto canvas = Find<PanelController>(controllers)->canvas;
    if (!canvas->Child(menuName)) MakeLayers(Ui(canvas), Find<MainMenuController>(controllers));
    const auto menu = canvas->Child(menuName);
    if (layer < MenuLayer::Battle) return Ui(menu->Child(int(layer)));
    return Ui(canvas->Child(menu->SiblingIndex() + 1 + int(layer) - int(MenuLayer::Battle)));
}
