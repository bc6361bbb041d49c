#include "scenes/scenes.h"

#include "engine/draw/camera.h"
#include "engine/object/scene.h"
#include "scenes/battle/battle_screens.h"
#include "scenes/battlefield/battlefield.h"
#include "scenes/battlefield/camera_rig.h"
#include "scenes/boot_scene.h"
#include "scenes/castle/castle_screen.h"
#include "scenes/castle/castles.h"
#include "scenes/castle/locomotion.h"
#include "scenes/castle/locomotion_controls.h"
#include "scenes/controllers.h"
#include "scenes/devtools/developer_tools.h"
#include "scenes/items/items.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/menu.h"
#include "scenes/menu/overlays.h"
#include "scenes/menu/tutorial.h"
#include "scenes/progression/progression_screens.h"
#include "scenes/retention/forge_and_leaderboard.h"
#include "scenes/retention/retention_screens.h"
#include "scenes/retention/tutorial_steps.h"
#include "scenes/shots/shots.h"
#include "scenes/store/store_screens.h"
#include "scenes/units/units.h"
#include "ui/panel_controller.h"

namespace {

// What the steps of the game scene hand on.
Ref<SceneObject> controllers;

void AddControllersAndMenu() {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
    controllers = AddControllers();
    AddScreenFeel(controllers);
    controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas = Ui::Screen("Menu").Object();
    AddMenu(controllers);
    AddOverlays(controllers);
    AddTutorial(controllers);
}

}  // namespace

void DefineScenes() {
    Scene::Define("BootScene", {BuildBootScene});
    Scene::Define("MainScene", {AddControllersAndMenu, [] { AddCamera(controllers); },
                                [] { AddBattlefield(controllers); }, MakeLocomotions, [] { AddUnits(controllers); },
                                [] { AddShots(controllers); }, [] { AddCastles(controllers); },
                                [] { AddCastleScreen(controllers); }, [] { AddBattleScreens(controllers); },
                                [] { AddItems(controllers); }, [] { AddRetentionScreens(controllers); },
                                [] { AddForgeAndLeaderboard(controllers); }, [] { AddBattleBanner(controllers); },
                                [] { AddMoveControls(controllers); }, [] { AddProgressionScreens(controllers); },
                                [] { AddStoreScreens(controllers); }, [] { ArrangeMenu(controllers); },
                                [] { AddTutorialSteps(controllers); }, [] { AddDeveloperTools(controllers); }});
}
