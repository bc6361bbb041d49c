#include "scenes/devtools/developer_tools.h"

#include "core/developer_rights.h"
#include "devtools/debug_controller.h"
#include "devtools/dev_button_unlocker.h"
#include "devtools/developer_keys.h"
#include "devtools/heal_castle_controller.h"
#include "devtools/recording_object_disabler.h"
#include "field/battle/battle_controller.h"
#include "home/shell/settings_panel.h"
#include "player/catalogue/projectile_data.h"
#include "scenes/devtools/cheats_screen.h"
#include "scenes/devtools/debugging_screen.h"
#include "scenes/devtools/testing_grounds_screen.h"
#include "scenes/kit/find.h"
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

void AddExplanation(Ref<BattleController> battle) {
    Ui screen = Ui::Screen("Explanation", Sheet::Tools);
    screen.Dim();
    auto window = screen.Panel("Window").Size(900, 700);
    window.Title("How to win");
    for (auto [picture, words] :
         {std::pair("icons/castle", "Tear down the other castle"), {"battle/soldier", "Or defeat all who defend it"}}) {
        auto page = window.Box(words).Fill();
        page.Picture(picture).At(0, 70).Size(260, 260);
        page.Text(words, 52).At(0, -110).Size(800, 80);
        battle->explanationScreens.push_back(page.Object());
        auto button = page.Button("Continue", Look::Primary).Hang(0.5f, 0).At(0, 40).Size(400, 126);
        button.LeadsOut();
        button->onClick.Add(battle, [battle, next = int(battle->explanationScreens.size())] {
            battle->TriggerExplanationTutorial(next);
        });
    }
    battle->tutorialExplanationScreen = screen.Object();
    screen.Object()->SetActive(false);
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
    AddExplanation(Find<BattleController>(controllers));
    if (!Mistvale::RemoteConfig::Instance().disableDebuggingFeatures) keys->sdk = AddDebuggingScreen();
    keys->healer = tools->Add<HealCastleController>();
    keys->healer->desShape = ProjectileData::Find("Cannonball")->desShape;
    keys->film = tools->Add<RecordingObjectDisabler>();
    keys->film->objectsToDisable = {canvas};
}
