#include "scenes/retention/retention_screens.h"

#include "home/match/main_menu_controller.h"
#include "home/retention/local_notification_controller.h"
#include "scenes/retention/hub_screens.h"
#include "ui/panel_controller.h"

Made<UiRect> HubPieces::AddScreen(Ui layer, const char* name) {
    auto screen = layer.Box(name).Fill();
    screen.Picture("ui/white").Fill().Colour(night);
    auto rays = screen.Picture("battle/rays").Size(2700, 2700).Colour(Color::White().WithAlpha(0.05f)).Untouchable();
    rays.Spin(6);
    return screen;
}

void AddRetentionScreens(Ref<SceneObject> controllers) {
    auto panels = controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included);
    auto match = controllers->GetInChildren<MainMenuController>(SceneObject::Inactive::Included);
    auto layer = Ui(match->mainMenuUI).Box("Retention").Fill();
    layer.Object()->SetSiblingIndex(1);
    Ui windows(panels->canvas);
    AddQuestsScreen(layer);
    AddProfileScreens(layer, windows);
    AddStreakWindows(windows, controllers);
    SceneObject::Create("Reminders")->Add<LocalNotificationController>();
}
