#include "scenes/devtools/developer_tools.h"

#include "core/developer_rights.h"
#include "devtools/debug_controller.h"
#include "devtools/dev_button_unlocker.h"
#include "devtools/developer_keys.h"
#include "devtools/heal_castle_controller.h"
#include "devtools/recording_object_disabler.h"
#include "home/shell/settings_panel.h"
#include "player/catalogue/projectile_data.h"
#include "scenes/devtools/cheats_screen.h"
#include "scenes/devtools/debugging_screen.h"
#include "scenes/devtools/testing_grounds_screen.h"
#include "scenes/menu/layers.h"
#include "scenes/retention/forge_row.h"
#include "sdk/remote_config.h"
#include "ui/panel_controller.h"

namespace {

// For who has no keys.
void HideCheatsIn(Ref<SettingsPanel> settings, Ref<DebugController> cheats) {
    const auto window = settings->windowRect->Object();
    auto button = Ui(settings->Object()).Button("Cheats", Look::Danger).At(-600, 400).Size(240, 110).Hidden();
    button.OnClick(cheats, &DebugController::OpenCheatsPanel);
    window->Add<DevButtonUnlocker>()->devButtons = {button.Object()};
}

}  // namespace

void AddDeveloperTools(Ref<SceneObject> controllers) {
    if (!HasDeveloperRights()) return;
    const auto canvas = controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas;
    auto tools = SceneObject::Create("Developer tools");
    auto keys = tools->Add<DeveloperKeys>();
    keys->testingGrounds = AddTestingGrounds();
    keys->cheats = AddCheats(On(controllers, MenuLayer::Cheats).Object(), keys->testingGrounds);
    HideCheatsIn(canvas->GetInChildren<SettingsPanel>(SceneObject::Inactive::Included), keys->cheats);
    AddForgeRow(On(controllers, MenuLayer::Forge));
    if (!Mistvale::RemoteConfig::Instance().disableDebuggingFeatures) keys->sdk = AddDebuggingScreen();
    keys->healer = tools->Add<HealCastleController>();
    keys->healer->desShape = ProjectileData::Find("Cannonball")->desShape;
    keys->film = tools->Add<RecordingObjectDisabler>();
    keys->film->objectsToDisable = {canvas};
}
