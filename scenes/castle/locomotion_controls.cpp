#include "scenes/castle/locomotion_controls.h"

#include "engine/data/paths.h"
#include "engine/draw/renderers.h"
#include "engine/sound/sound_source.h"
#include "field/battle/battle_controller.h"
#include "field/castle/drive/castle_move_controls.h"
#include "field/castle/drive/castle_move_controls_button.h"
#include "scenes/kit/find.h"
#include "scenes/menu/layers.h"
#include "ui/motion/pop_in_on_enable.h"
#include "ui/motion/simple_popup_fade_in_out.h"

namespace {

constexpr float arrowSize = 230;
constexpr int inFrontOfAll = 900;

Ref<SceneObject> AddArrow(Ui screen, const char* picture, float side, float direction, Key key) {
    auto plate = screen.Panel(picture, Look::Primary).Hang(side, 0).At(side > 0 ? -36.f : 36.f, 36);
    plate.Size(arrowSize, arrowSize);
    plate.Picture(std::string("locomotion/") + picture).Size(214, 214).At(0, 10).Untouchable();
    auto button = plate.Add<MoveButton>();
    button->direction = direction;
    button->key = key;
    return plate.Object();
}

// Above the arrow, where it covers nothing of the battlefield that matters.
void AddTank(Ui screen, CastleMoveControls& controls) {
    auto bar = screen.Bar().Hang(0, 0).At(86, 282).Size(180, 44);
    bar.Picture("locomotion/fuel").Hang(0, 0.5f).At(-54, 4).Size(62, 72).Untouchable();
    controls.fuelSlider = bar;
}

// Stands on the screen by itself: when the tank is empty, the other controls are gone.
void AddOutOfFuel(Ui screen, CastleMoveControls& controls) {
    auto notice = screen.Panel("OutOfFuel", Look::Danger).Hang(0.5f, 0).At(0, 300).Size(520, 110).Untouchable();
    notice.Text(Words("ingame_outOfFuel"), 50).Fill(30, 18, 30, 8).Shrink(24);
    notice.Add<PopInOnEnable>();
    auto fade = notice.Add<SimplePopupFadeInOut>();
    fade->popupCanvasGroup = notice.Add<CanvasGroup>();
    fade->fadeDuration = 0.2f;
    fade->visibleDuration = 1.6f;
    controls.outOfFuelScreen = notice.Hidden().Object();
}

void AddWarningLine(CastleMoveControls& controls) {
    auto line = SceneObject::Create("TooCloseLine")->Add<LineRenderer>();
    line->width = 0.12f;
    line->order = inFrontOfAll;
    line->material = controls.tooCloseMaterial = Material::Of("Dashes");
    line->material->SetFloat("_Dashes", 13);
    controls.tooCloseLine = line;
    for (auto& end : controls.leftRightPoint) end = SceneObject::Create("End", line->Object());

    auto sheet = SceneObject::Create("TooCloseText", line->Object());
    sheet->Add<UiRect>();
    auto canvas = sheet->Add<Canvas>();
    canvas->space = Canvas::Space::World;
    canvas->order = inFrontOfAll;
    sheet->Get<UiRect>()->SetSize({900, 120});
    sheet->transform.SetLocalPosition({});
    sheet->transform.SetLocalScale({0.011f, 0.011f, 1});
    Ui(sheet).Text(Words("ingame_tooClose"), 56).Fill();
    controls.tooCloseText = sheet;
}

}  // namespace

void AddMoveControls(Ref<SceneObject> controllers) {
    auto controls = Find<CastleMoveControls>(controllers);
    const auto root = On(controllers, MenuLayer::Battle);
    auto screen = root.Box("MoveControls").Fill();
    controls->leftButton = AddArrow(screen, "arrow_left", 0, -1, Key::Left);
    controls->rightButton = AddArrow(screen, "arrow_right", 1, 1, Key::Right);
    auto why = Ui(controls->rightButton).Text(Words("drive_use"), 48).Hang(1, 1).At(-190, 216).Size(800, 70).Align(1);
    controls->whyToDrive = why.Hidden().Object();
    AddTank(screen, *controls);
    controls->movementsScreen = screen.Hidden().Object();
    AddOutOfFuel(root, *controls);
    AddWarningLine(*controls);

    controls->moveSound = controls->Object()->Add<SoundSource>();
    Voice& engine = controls->moveSound->voice;
    engine.SetClip(SoundClip::Load(Paths::Built() / "sound/effects/castle_drive.wav"));
    engine.SetLooping(true);
    engine.SetVolume(0.5f);

    controls->castleMovement = Find<BattleController>(controllers)->castleMovers[0];
}
