#include "scenes/retention/forge_and_leaderboard.h"

#include "home/progression/menu_panel.h"
#include "scenes/menu/layers.h"
#include "scenes/retention/forge_screens.h"
#include "scenes/retention/leaderboard_screens.h"
#include "scenes/retention/menu_forge_bar.h"
#include "ui/panel_controller.h"

void AddForgeAndLeaderboard(Ref<SceneObject> controllers) {
    auto panels = controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included);
    auto menu = panels->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    AddWeeklyLeaderboard(On(controllers, MenuLayer::Race), controllers);
    AddGlobalLeaderboard(On(controllers, MenuLayer::Race));
    AddLeaderboardScreens(On(controllers, MenuLayer::Week), controllers);
    AddForgeScreens(On(controllers, MenuLayer::Forge), On(controllers, MenuLayer::Flights));
    if (!menu) return;
    AddLeaderboardButton(Ui(menu->Object()), controllers);
    AddMenuForgeBar(Ui(menu->Object()));
}
