#include "scenes/retention/forge_and_leaderboard.h"

#include "home/match/main_menu_controller.h"
#include "home/progression/menu_panel.h"
#include "scenes/kit/ui.h"
#include "scenes/retention/forge_screens.h"
#include "scenes/retention/leaderboard_screens.h"
#include "scenes/retention/menu_forge_bar.h"
#include "ui/panel_controller.h"

namespace {

constexpr int aboveEverything = 900;

// Keeps all touches away while rewards come in.
void AddBlocker(const Ref<PanelController>& panels) {
    if (panels->blockerObject) return;
    Ui screen = Ui::Screen("Blocker", aboveEverything);
    screen.Picture("ui/white").Fill().Colour(Color::Clear());
    screen.Object()->SetActive(false);
    panels->blockerObject = screen.Object();
}

}  // namespace

void AddForgeAndLeaderboard(Ref<SceneObject> controllers) {
    auto panels = controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included);
    auto menu = panels->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    AddBlocker(panels);
    Ui canvas(panels->canvas);
    // The race lies below the top bar, on which the way back is; all others cover it.
    auto match = controllers->GetInChildren<MainMenuController>(SceneObject::Inactive::Included);
    auto layer = Ui(match->mainMenuUI).Box("Race").Fill();
    layer.Object()->SetSiblingIndex(1);
    AddWeeklyLeaderboard(layer, controllers);
    AddLeaderboardScreens(canvas, controllers);
    AddForgeScreens(canvas);
    if (!menu) return;
    AddLeaderboardButton(Ui(menu->Object()), controllers);
    AddMenuForgeBar(Ui(menu->Object()));
}
