#include "scenes/boot_scene.h"

#include "core/game_settings.h"
#include "core/localization/translator.h"
#include "core/remote_config_controller.h"
#include "core/save/save_controller.h"
#include "core/sound_players/sound_controller.h"
#include "core/sound_players/sound_controller_secondary.h"
#include "core/sound_players/sound_controller_units.h"
#include "engine/draw/camera.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/rehearsal.h"
#include "engine/physics/layers.h"
#include "home/shell/game_announcement_controller.h"
#include "home/start/bootstrap.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/start/save_warning.h"
#include "home/store/platform/live_cdk_controller.h"
#include "scenes/kit/ui.h"
#include "scenes/shell/pop_ups.h"
#include "scenes/shell/toasts.h"
#include "ui/loading_screen.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/scene_reloader.h"

namespace {

Made<ImageView> AddArtwork(Ui screen, const char* name) {
    auto artwork = screen.Picture(name).Fill();
    artwork->SetAspect(ImageView::Aspect::Cover);
    // It comes nearer and leaves again, so slowly that only a picture that stood still would be noticed.
    auto breath = artwork.Add<InfinitePulse>();
    breath->pulseScale = 1.04f;
    breath->pulseDuration = 5;
    return artwork;
}

void AddCover() {
    Ui screen = Ui::Screen("LoadingScreen", Sheet::Cover);
    screen.Add<CanvasGroup>();
    auto cover = screen.Add<LoadingScreen>();
    cover->loadingScreens = {AddArtwork(screen, "screens/key").Object(), AddArtwork(screen, "screens/road").Object()};
    cover->loadingText = screen.Text("", 52).Hang(0.5f, 0).At(0, 70);
}

void AddPopUpLoader() {
    auto popUps = SceneObject::Create("PopUps");
    popUps->SetActive(false);
    auto loader = popUps->Add<GameAsyncLoadController>();
    loader->uiReferenceList = PopUpsOnDemand();
    loader->defaultUIRoot = SceneObject::Create("Waiting", popUps);
    popUps->SetActive(true);
}

// What is made here once outlives the choice of another language.
void Translate(Ui element, const char* key) {
    element.Object()
        ->GetInChildren<Label>(SceneObject::Inactive::Included)
        ->Object()
        ->Add<Quillon::Distribution::Translator>()
        ->key = key;
}

// It lies below the cover, and so it is there when the menu comes up.
void AddAnnouncement() {
    Ui screen = Ui::Screen("Announcement", Sheet::Announcement);
    auto dim = screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.65f)).Hidden();
    auto window = dim.Panel("Window").Size(1240, 760);
    window.Add<PopInOnEnable>();
    Translate(window.Title(""), "announcement_title");
    auto announcement = screen.Add<GameAnnouncementController>();
    announcement->Panel = dim.Object();
    announcement->text =
        window.Panel("Room", Look::Inset).Fill(50, 200, 50, 140).Text("", 44).Fill(40, 30, 40, 30).Shrink(24);
    auto agree = window.Button("", Look::Primary).Hang(0.5f, 0).At(0, 44).Size(440, 130);
    agree.OnClick(announcement, &GameAnnouncementController::AgreeAnnouncement).LeadsOut();
    Translate(agree, "generic_continue");
}

// What a sheet of pictures is to the driver.
struct LikeSheet : Texture {
    LikeSheet() : Texture(12, 12) { Make(PackedPicture::Sizes, Edges::Clamp); }
};

void Rehearse(const Ref<Rehearsal>& rehearsal, const char* shader, std::shared_ptr<Texture> picture) {
    rehearsal->materials.push_back(Material::Of(shader));
    rehearsal->materials.back()->SetTexture("_MainTex", std::move(picture));
}

void RehearseBattle() {
    auto world = SceneObject::Create("Rehearsal")->Add<Rehearsal>();
    for (const char* shader :
         {"Battlefield/Water", "Dashes", "Goo", "Shots/Boost", "Shots/Strip", "Units/Adrenalin", "Units/Outline",
          "Battlefield/Layer", "Battlefield/Prop", "Tread", "Battlefield/Earth", "Battlefield/Ground", "Sprite"})
        Rehearse(world, shader, std::make_shared<LikeSheet>());
    for (const char* shader : {"Battlefield/Impact", "CastleBase", "Sprite"}) Rehearse(world, shader, Texture::White());
    world->materials.push_back(Material::Plain());
    Rehearse(world, "Sprite", Texture::White());
    world->materials.back()->isOpaque = true;
    // What is shot to pieces has a picture of its own, and a mask.
    Rehearse(world, "Destructible", std::make_shared<Texture>(Image(4, 4)));
    world->materials.back()->SetTexture("_Mask", std::make_shared<Texture>(4, 4, Texture::Format::OneByte));

    auto magnifier = SceneObject::Create("Rehearsed magnifier")->Add<Camera>();
    magnifier->target = std::make_shared<Texture>(4, 4, Texture::Format::Bytes);
    magnifier->layers = Layers::Mask({Layers::Default});
}

void RehearsePlates(const Ref<Rehearsal>& screens) {
    auto add = [&](const std::vector<const char*>& form, bool isOpaque = false) {
        screens->materials.push_back(Material::Of("UI/Background"));
        screens->materials.back()->isOpaque = isOpaque;
        for (const char* keyword : form) screens->materials.back()->SetKeyword(keyword, true);
    };
    // The forms that are seen most.
    const std::vector<const char*> forms[] = {{"BANDS", "DROP_SHADOW", "EVEN", "GLOW", "GRADIENT", "SHINE"},
                                              {"BANDS", "DROP_SHADOW", "EVEN", "GLOW", "GRADIENT"},
                                              {"BANDS", "EVEN", "GLOW", "GRADIENT"},
                                              {"BANDS", "EVEN", "GRADIENT", "SHINE"},
                                              {"BUBBLE", "EVEN"},
                                              {"EVEN"},
                                              {"EVEN", "GLOW"},
                                              {"EVEN", "INNER_SHADOW"},
                                              {"BANDS", "EVEN"},
                                              {"BANDS", "DROP_SHADOW", "EVEN", "GRADIENT"},
                                              {"BANDS", "EVEN", "GRADIENT"}};
    for (const auto& form : forms) add(form);
    // Their middles let something shine through only while a window fades.
    for (bool isOpaque : {false, true}) {
        add({"CORE"}, isOpaque);
        add({"CORE", "GRADIENT"}, isOpaque);
    }
}

// What the game draws with beyond the start screen, which the driver would build in the midst of a battle or the shop.
// To it a picture on a sheet is another thing than one that was made at run time, a picture to draw into another one
// than the screen, and one that nothing shines through another one again. Sides of 2, 4, 8 pixels are a case by itself.
void AddRehearsal() {
    RehearseBattle();
    auto screens = SceneObject::Create("Rehearsal of screens")->Add<Rehearsal>();
    screens->Object()->layer = Layers::Background;  // nobody sees it through the magnifier
    for (const char* shader : {"UI/Lens", "UI/Fill"}) Rehearse(screens, shader, Texture::White());
    for (const char* shader : {"UI/Icon", "UI/Fill"}) Rehearse(screens, shader, std::make_shared<LikeSheet>());
    Rehearse(screens, "Sprite", std::make_shared<Texture>(12, 12, Texture::Format::Screen));
    screens->materials.back()->SetKeyword("UNTINTED", true);
    screens->materials.back()->isOpaque = true;
    RehearsePlates(screens);
}

// Why the game can't go on, with the three ways out.
Ref<SceneObject> AddBlockingPanel(Ui screen, Ref<Bootstrap> boot) {
    auto dim = screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.6f)).Hidden();
    auto panel = dim.Panel("Blocked").Size(1200, 560);
    panel.Title(Words("save_blocked_title"));
    const bool isAlone = Ravelok::GeneralSettings::GetConfig()->supportLink.empty();
    panel.Text(Words(isAlone ? "save_blocked_text_alone" : "save_blocked_text"), 46).At(0, 30).Size(1080, 200);
    auto way = [&](const char* key, Look look, float x, void (Bootstrap::*method)()) {
        panel.Button(Words(key), look).Hang(0.5f, 0).At(x, 50).OnClick(boot, method);
    };
    way("save_blocked_anew", Look::Danger, -370, &Bootstrap::ClearGameData);
    way("save_blocked_quit", Look::Secondary, 0, &Bootstrap::RestartGame);
    way("save_blocked_help", Look::Primary, 370, &Bootstrap::Feedback);
    return dim.Object();
}

void AddSaveWarning() {
    Ui screen = Ui::Screen("SaveWarning", Sheet::Start);
    Scene::KeepThroughLoads(screen.Object());
    auto plate = screen.Panel("Plate", Look::Danger).Hang(0.5f, 1).At(0, -150).Size(740, 100).Untouchable().Hidden();
    Translate(plate.Text("", 40).Fill(30, 14, 30, 6).Shrink(22), "save_stuck");
    screen.Add<SaveWarning>()->plate = plate.Object();
}

}  // namespace

void BuildBootScene() {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";
    SceneObject::Create("Settings")->Add<RemoteConfigController>();
    SceneObject::Create("Save")->Add<Mistvale::GameDataManager>()->Object()->Add<SaveController>();
    SceneObject::Create("Sounds")->Add<SoundController>();
    SceneObject::Create("SecondarySounds")->Add<SoundControllerSecondary>();
    SceneObject::Create("Voices")->Add<SoundControllerUnits>();
    SceneObject::Create("Experiments")->Add<MVABTestController>();
    SceneObject::Create("SceneReloader")->Add<SceneReloader>();
    SceneObject::Create("GiftCodes")->Add<LiveCDKController>();
    AddRehearsal();
    AddPopUpLoader();
    AddAnnouncement();
    AddCover();
    AddToasts();
    AddSaveWarning();

    // The cover brings the picture, so that nothing changes when the next scene begins.
    Ui screen = Ui::Screen("Boot", Sheet::Start);
    auto boot = screen.Add<Bootstrap>();
    auto view = screen.Add<LoadingUI>();
    boot->ui = view;
    // A castle wall, in whose trench the bar lies.
    auto wall = screen.Picture("screens/start_wall").Hang(0.5f, 0).At(0, 20);
    auto bar = wall.Bar().Hang(0.5f, 0).At(0, 30).Size(840, 70);
    view->castleFill = bar;
    view->percentTxt = bar.Text("", 42).Fill();
    // Between the towers; a second line stands above the first.
    view->statusTxt = screen.Text("", 46).Hang(0.5f, 0).At(0, 176).Size(860, 130);
    view->statusTxt->Change([](TextFormat& f) { f.alignment = {0.5f, 0}; });
    auto failure = screen.Panel("Failure", Look::Inset).At(0, 75).Size(1000, 350).Hidden();
    view->failureTxt = failure.Text("", 46).At(0, 80).Size(900, 130);
    failure.Button(Words("bootstrap_retry"), Look::Primary).At(0, -75).OnClick(boot, &Bootstrap::BootGame);
    boot->bootButton = failure.Object();
    boot->dataUnsecurityPanel = AddBlockingPanel(screen, boot);
}
