#include "scenes/devtools/start_scene.h"

#include "engine/draw/camera.h"
#include "engine/ui/layout.h"
#include "home/start/loading_ui.h"
#include "home/start/start_init.h"
#include "scenes/devtools/test_scenes.h"
#include "scenes/kit/ui.h"

namespace {

struct Sample {
    const char* name;
    void (LoadingUI::*show)();
};
constexpr Sample samples[] = {
    {"Connecting", &LoadingUI::ShowConnecting},
    {"Logging in", &LoadingUI::ShowLoggingIn},
    {"Logged in", &LoadingUI::ShowLoginSuccessful},
    {"Account", &LoadingUI::ShowLinkingAccount},
    {"E-mail", &LoadingUI::ShowLinkingEmail},
    {"Player profile", &LoadingUI::ShowLinkingGameCenter},
    {"Store account", &LoadingUI::ShowLinkingGooglePlay},
    {"Syncing", &LoadingUI::ShowSyncingData},
    {"Loading", &LoadingUI::ShowLoading},
    {"Run on by itself", &LoadingUI::StartFakeFinish},
};

// Behind a bar that loads a whole scene.
void AddWayToMotions(Ui screen, Ui buttons) {
    TestScene::Find("motion").Define();
    auto cover = screen.Picture("ui/white").Fill().Colour(Palette::Ink).Hidden();
    auto start = cover.Add<StartInit>();
    start->sceneToLoad = "motion";
    auto bar = cover.Bar().Size(840, 70);
    start->progressBar = bar;
    start->progressText = bar.Text("", 42).Fill();
    auto open = buttons.Button("Open a scene", Look::Primary);
    open->onClick.Add(Ref<::Button>(open), [cover = cover.Object()] { cover->SetActive(true); });
}

}  // namespace

void BuildStartScene() {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->background = Color::Hex(0x9BD3F0);
    Ui screen = Ui::Screen("Start", Sheet::Tools);
    auto view = screen.Add<LoadingUI>();
    auto bar = screen.Bar().At(0, 240).Size(840, 70);
    view->castleFill = bar;
    view->percentTxt = bar.Text("", 42).Fill();
    view->statusTxt = screen.Text("", 46).At(0, 340).Size(860, 70);

    auto buttons = screen.Box("Words").At(0, -160).Size(1500, 500);
    auto grid = buttons.Add<GridLayout>();
    grid->cell = {340, 128};
    grid->spacing = {30, 30};
    for (const Sample& sample : samples)
        buttons.Button(sample.name, Look::Secondary).OnClick(Ref<LoadingUI>(view), sample.show);
    AddWayToMotions(screen, buttons);
}
