#include "scenes/menu/overlays.h"

#include "home/shell/pvp_showcase_handler.h"
#include "player/career/game_controller.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "sdk/publishing/loading_overlay.h"
#include "ui/loading_panel.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/purchase_info_panel.h"

namespace {

void AddWheel(Ui screen) {
    screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.6f));
    screen.Picture("icons/retry").Size(180, 180).Spin(-360);
}

Ref<LoadingPanel> AddLoadingPanel(Ui canvas) {
    auto screen = canvas.Box("Loading").Fill();
    AddWheel(screen);
    return screen.Hidden().Add<LoadingPanel>();
}

Ref<PurchaseInfoPanel> AddInfoPanel(Ui canvas) {
    auto plate = canvas.Panel("Info", Look::Inset).At(0, 160).Size(1000, 260).Untouchable();
    auto panel = plate.Add<PurchaseInfoPanel>();
    panel->group = plate.Add<CanvasGroup>();
    panel->title = plate.Text("", 64).At(0, 46).Size(940, 90);
    panel->info = plate.Text("", 44).At(0, -50).Size(940, 70);
    plate.Hidden();
    return panel;
}

Ref<Mistvale::LoadingUI> MakeSdkOverlay() {
    Ui screen = Ui::Screen("SdkLoading", Sheet::Waiting);
    AddWheel(screen);
    return screen.Add<Mistvale::LoadingUI>();
}

}  // namespace

void AddSdkOverlay() { Mistvale::LoadingUI::make = MakeSdkOverlay; }

void AddOverlays(Ref<SceneObject> controllers) {
    auto game = Find<GameController>(controllers);
    game->mainMenuAsyncUIRoot = game->conclusionPanelRoot = On(controllers, MenuLayer::PopUps).Object();
    game->purchaseInfoPanel = AddInfoPanel(On(controllers, MenuLayer::Message));
    game->loadingPanel = AddLoadingPanel(On(controllers, MenuLayer::Loading));
    AddSdkOverlay();
}

void AddBattleBanner(Ref<SceneObject> controllers) {
    auto place = On(controllers, MenuLayer::Battle).Box("Banner").At(0, 120).Size(1000, 300);
    auto banner = place.Add<PvpShowcaseHandler>();
    auto ribbon = place.Picture("ui/ribbon").Size(900, 200).Untouchable();
    ribbon->SetMode(ImageView::Mode::Sliced);
    ribbon.Text(Words("menu_battle"), 96).Fill(130, 56, 130, 16);
    ribbon.Add<PopInOnEnable>();
    banner->gameModeField = place.Text("", 54).At(0, -130).Size(900, 80);
    place.Hidden();
}
