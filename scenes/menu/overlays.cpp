#include "scenes/menu/overlays.h"

#include "engine/motion/animator.h"
#include "engine/ui/ui_particles.h"
#include "home/shell/pvp_showcase_handler.h"
#include "player/career/game_controller.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "sdk/publishing/loading_overlay.h"
#include "ui/loading_panel.h"
#include "ui/motion/fade_in_on_enable.h"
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
    // Most answers come at once: the wheel would only flicker.
    for (const auto& picture : screen.Object()->GetAllInChildren<ImageView>(SceneObject::Inactive::Included)) {
        auto fade = picture->Object()->Add<FadeInOnEnable>();
        fade->targetAlpha = picture->GetColor().a;
        fade->SetDelayAndDuration(0.35f, 0.15f);
    }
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

// An ordinary battle shows the ribbon alone. The name of a special one strikes like lightning, and trembles.
std::shared_ptr<AnimationSet> BannerMoves() {
    using Property = AnimationClip::Property;
    constexpr float strike = 0.9f;
    AnimationClip normal{.name = "Normal", .length = 0.1f, .tracks = {}};
    AnimationClip special{.name = "Special", .length = 2, .tracks = {}};
    for (auto scale : {Property::ScaleX, Property::ScaleY}) {
        normal.tracks.push_back({"Mode", scale, Curve::Constant(0)});
        special.tracks.push_back(
            {"Mode", scale, Curve({{strike - 0.15f, 0}, {strike - 0.14f, 3, 0, -14}, {strike, 1, -14, 0}})});
    }
    special.tracks.push_back({"Mode", Property::Angle,
                              Curve::Through({{strike, 0},
                                              {strike + 0.06f, 5},
                                              {strike + 0.13f, -4},
                                              {strike + 0.21f, 3},
                                              {strike + 0.3f, -1},
                                              {strike + 0.4f, 0}})});
    special.marks = {{strike, "Sound", 0}, {strike, "Lightning"}, {strike + 0.5f, "Sound", 1}};
    auto set = std::make_shared<AnimationSet>();
    set->clips = {normal, special};
    set->rules = {{.clip = "Normal", .trigger = PvpShowcaseHandler::NORMAL_MODE_TRIGGER},
                  {.clip = "Special", .trigger = PvpShowcaseHandler::SPECIAL_MODE_TRIGGER}};
    set->blendSeconds = 0;
    return set;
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
    auto mode = place.Panel("Mode", Look::Glowing).At(0, -150).Size(640, 120).Untouchable();
    banner->gameModeField = mode.Text("", 62).Fill(30, 16, 30, 8).Shrink(30);

    auto lightning = place.Box("Lightning").At(0, -150).Size(10, 10).Add<UiParticles>();
    lightning->sprite = Sprite::Find("effects/bolt");
    lightning->count = 16;
    lightning->burst = {220, 460};
    lightning->size = {60, 130};
    lightning->spin = {-40, 40};
    lightning->life = {0.35f, 0.7f};
    lightning->duration = 0.05f;
    banner->electricityParticleImage = lightning;

    banner->group = place.Add<CanvasGroup>();
    banner->animator = place.Add<Animator>();
    banner->animator->Use(BannerMoves());
    banner->animator->OnEvent("Sound", banner, &PvpShowcaseHandler::PlaySoundEffect);
    banner->animator->OnEvent("Lightning", banner, &PvpShowcaseHandler::PlayParticles);
    place.Hidden();
}
