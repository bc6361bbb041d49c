#include "scenes/scenes.h"

#include "core/boot/bootstrap.h"
#include "core/remote_config_controller.h"
#include "core/save/save_controller.h"
#include "engine/draw/camera.h"
#include "scenes/controllers.h"
#include "scenes/kit/ui.h"
#include "scenes/sound_settings.h"
#include "ui/panel_controller.h"

namespace {

void AddCamera() { SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera"; }

void BuildSettings(Ui screen) {
    auto settings = screen.Add<SoundSettings>();
    screen.IconButton("settings", Look::Secondary).Hang(1, 1).At(-40, -40).OnClick(settings, &SoundSettings::Open);

    auto dim = screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.6f)).Hidden();
    auto panel = dim.Panel("Settings").Size(860, 600);
    panel.Title("Settings");
    auto rows = panel.Panel("Rows", Look::Inset).Fill(50, 190, 50, 140);
    rows.Picture("icons/music").Hang(0, 0.5f).At(40, 62).Size(90, 90);
    rows.Text("Music").At(-40, 62).Size(400, 70)->Change([](TextFormat& f) { f.alignment = {0, 0.5f}; });
    settings->music = rows.Switch().Hang(1, 0.5f).At(-40, 62).OnChange(settings, &SoundSettings::SwitchMusic);
    rows.Picture("icons/sound").Hang(0, 0.5f).At(40, -62).Size(90, 90);
    rows.Text("Sounds").At(-40, -62).Size(400, 70)->Change([](TextFormat& f) { f.alignment = {0, 0.5f}; });
    settings->sounds = rows.Switch().Hang(1, 0.5f).At(-40, -62).OnChange(settings, &SoundSettings::SwitchSounds);
    panel.Button("Done", Look::Primary).Hang(0.5f, 0).At(0, 40).OnClick(settings, &SoundSettings::Close);
    settings->panel = dim.Object();
}

// Why the game can't go on, with the three ways out.
Ref<SceneObject> BuildBlockingPanel(Ui screen, Ref<Bootstrap> boot) {
    auto dim = screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.6f)).Hidden();
    auto panel = dim.Panel("Blocked").Size(1200, 560);
    panel.Title("Your save can't be trusted");
    panel.Text("Somebody has changed it outside of the game.\nStart anew, try once more, or ask us for help.", 46)
        .At(0, 30)
        .Size(1080, 200);
    panel.Button("Start anew", Look::Danger).Hang(0.5f, 0).At(-370, 50).OnClick(boot, &Bootstrap::ClearGameData);
    panel.Button("Quit", Look::Secondary).Hang(0.5f, 0).At(0, 50).OnClick(boot, &Bootstrap::RestartGame);
    panel.Button("Help", Look::Primary).Hang(0.5f, 0).At(370, 50).OnClick(boot, &Bootstrap::Feedback);
    return dim.Object();
}

void BuildBootScene() {
    AddCamera();
    SceneObject::Create("Settings")->Add<RemoteConfigController>();
    SceneObject::Create("Save")->Add<Mistvale::GameDataManager>()->Object()->Add<SaveController>();

    Ui screen = Ui::Screen("Boot");
    screen.Picture("screens/key").Fill()->SetAspect(ImageView::Aspect::Cover);
    auto boot = screen.Add<Bootstrap>();
    auto view = screen.Add<LoadingUI>();
    boot->ui = view;
    auto bar = screen.Bar().Hang(0.5f, 0).At(0, 70).Size(900, 70);
    view->castleFill = bar;
    view->percentTxt = bar.Text("", 42).Fill();
    view->statusTxt = screen.Text("", 46).Hang(0.5f, 0).At(0, 146);
    boot->bootButton = screen.Button("Try again", Look::Primary).Hidden().Object();
    boot->bootButton->Get<Button>()->onClick.Add(boot, &Bootstrap::BootGame);
    boot->dataUnsecurityPanel = BuildBlockingPanel(screen, boot);
}

void BuildGameScene() {
    AddCamera();
    auto controllers = AddControllers();
    Ui screen = Ui::Screen("Menu");
    controllers->GetInChildren<PanelController>(SceneObject::Inactive::Included)->canvas = screen.Object();
    screen.Picture("screens/key").Fill()->SetAspect(ImageView::Aspect::Cover);
    BuildSettings(screen);
}

}  // namespace

void DefineScenes() {
    Scene::Define("BootScene", {BuildBootScene});
    Scene::Define("MainScene", {BuildGameScene});
}
