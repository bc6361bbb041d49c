#include "scenes/devtools/motion_scene.h"

#include "core/localization/translator.h"
#include "devtools/scripts/localization_test.h"
#include "engine/data/paths.h"
#include "engine/draw/camera.h"
#include "engine/ui/layout.h"
#include "scenes/kit/ui.h"
#include "sdk/loading_utils.h"
#include "ui/button_click_event.h"
#include "ui/motion/animation_trigger.h"
#include "ui/motion/awkward_fill_handler.h"
#include "ui/motion/background_gradient_color_cycler.h"
#include "ui/motion/clock_rotation.h"
#include "ui/motion/fade_in_on_enable.h"
#include "ui/motion/gradient_angle_rotator.h"
#include "ui/motion/infinite_rotate_background.h"
#include "ui/motion/infinite_scroll_ui.h"
#include "ui/motion/infinite_scroll_uv.h"
#include "ui/motion/play_audio.h"
#include "ui/object_enabled_event.h"
#include "ui/pointer_interface_event_notifier.h"

namespace {

constexpr Vec2 card{390, 296}, stage{330, 180};

Made<ImageView> AddIcon(Ui parent, const char* name) { return parent.Picture(name).Size(130, 130).Untouchable(); }

Ref<Tessaro::Background> AddPlate(Ui parent) {
    return parent.Panel("Plate", Look::Card).Size(stage.x, stage.y).Object()->Get<Tessaro::Background>();
}

Ref<Tessaro::Fill> AddPattern(Ui parent) {
    auto sheet = parent.Box("Sheet").Size(stage.x, stage.y).Add<Tessaro::Fill>();
    sheet->SetSprite(Sprite::Find("icons/star"));
    sheet->Change([](Tessaro::FillLook& l) {
        l.fillColor = Color::Hex(0x6FB7E9);
        l.patternColor = Color::White().WithAlpha(0.8f);
        l.patternTiling = {4, 2};
    });
    return sheet;
}

void AddTurningColours(Ui parent) {
    auto sheet = AddPattern(parent);
    sheet->Change([](Tessaro::FillLook& l) {
        l.enableGradient = true;
        l.gradientFrom = Palette::Go;
        l.gradientTo = Palette::Ink;
    });
    sheet->Object()->Add<GradientAngleRotator>();
}

void AddRarities(Ui parent) {
    auto plate = AddPlate(parent);
    plate->Change([](Tessaro::BackgroundLook& l) { l.enableGradient = true; });
    plate->Object()->Add<BackgroundGradientColorCycler>();
}

void AddTurningPattern(Ui parent) {
    auto plate = AddPlate(parent);
    plate->Change([](Tessaro::BackgroundLook& l) {
        l.enablePattern = true;
        l.patternSprite = "icons/star";
        l.patternColor = Palette::Ink;
    });
    plate->Object()->Add<InfiniteRotateBackground>()->background = plate;
}

// Each tap fills it, or empties it again.
void AddRoundBar(Ui parent) {
    auto plate = parent.Panel("Bar", Look::Inset).Size(stage.x, 70);
    auto filling = plate.Panel("Filling", Look::Card).Hang(0, 0.5f).Size(70, 70).Untouchable();
    auto bar = plate.Add<AwkwardFillHandler>();
    bar->fillRect = filling.Object()->Get<UiRect>();
    bar->fillRectWidthAtNoFill = 70;
    bar->fillRectWidthAtMaxFill = stage.x;
    bar->background = filling.Object()->Get<Tessaro::Background>();
    bar->notFullColor = Palette::Ink;
    bar->fullColor = Palette::Go;
    bar->SetData(0);
    plate.Add<PointerInterfaceEventNotifier>()->onPointerClick.Add(
        bar, [bar] { bar->AnimateTo(bar->fillRect->SizeDelta().x < stage.x ? 1 : 0); });
}

void AddAnswer(Ui parent) {
    auto button = parent.Button("Press", Look::Primary).At(-60, 0).Size(200, 100);
    AddIcon(parent, "icons/gift").At(110, 0).Size(110, 110).Add<Tessaro::ButtonClickEvent>()->button =
        button.Object()->Get<Tessaro::Button>();
}

void AddLoading(Ui parent) {
    auto bar = parent.Bar().Size(stage.x, 60);
    const auto show = [bar = Ref<Slider>(bar)](float share) {
        if (bar) bar->SetQuietly(share);
    };
    Mistvale::LoadingUtils::StartLoading(show);
    auto done = parent.Button("Done", Look::Secondary).At(0, -70).Size(200, 70);
    done->onClick.Add(Ref<::Button>(done), [show] { Mistvale::LoadingUtils::FinishLoading(show); });
}

void AddChestSounds(Ui parent) {
    auto chest = AddIcon(parent, "chests/silver_closed").At(-90, 0).Add<AnimationTrigger>();
    parent.Button("Fall", Look::Secondary).At(80, 50).Size(180, 80).OnClick(chest, &AnimationTrigger::PlayChestFall);
    parent.Button("Open", Look::Secondary).At(80, -50).Size(180, 80).OnClick(chest, &AnimationTrigger::PlayChestOpen);
}

void AddSoundOfItsOwn(Ui parent) {
    auto horn = AddIcon(parent, "icons/megaphone");
    horn.Add<SoundSource>()->voice.SetClip(SoundClip::Load(Paths::Built() / "sound/effects/achievement.wav"));
    horn.Add<PlayAudio>();
}

void AddTexts(Ui parent) {
    using Quillon::Distribution::FormattedTranslator;
    auto both = parent.Text("", 36).At(0, 50).Size(stage.x, 60).Shrink(20).Add<FormattedTranslator>();
    both->keys = {"menu_shop", "generic_done"};
    both->SetFormattedString("{0}: {1}");
    float x = -75;
    for (const char* code : {"DE", "JA"}) {
        auto language = parent.Add<Quillon::Distribution::Demo::LocalizationTest>();
        language->languageCode = code;
        parent.Button(code, Look::Secondary)
            .At(x, -40)
            .Size(130, 80)
            .OnClick(language, &Quillon::Distribution::Demo::LocalizationTest::SwitchLanguage);
        x = -x;
    }
}

struct Sample {
    const char* name;
    void (*add)(Ui stage);
};
constexpr Sample samples[] = {
    {"Clock's hand", [](Ui s) { AddIcon(s, "icons/clock").Add<ClockRotation>(); }},
    {"Grows when shown", [](Ui s) { s.Add<ObjectEnabledEvent>()->holder = AddIcon(s, "icons/gift").Object(); }},
    {"Fades in when shown", [](Ui s) { AddIcon(s, "icons/star").Add<FadeInOnEnable>()->animationDuration = 2; }},
    {"Drifts in game time",
     [](Ui s) {
         auto sheet = AddPattern(s);
         sheet->Object()->Add<InfiniteScrollUI>()->sheet = sheet;
     }},
    {"Drifts in real time",
     [](Ui s) {
         auto sheet = AddPattern(s);
         sheet->Object()->Add<InfiniteScrollUV>()->sheet = sheet;
     }},
    {"Turning colours", AddTurningColours},
    {"All rarities", AddRarities},
    {"Turning pattern", AddTurningPattern},
    {"Round bar: tap it", AddRoundBar},
    {"Answers a button", AddAnswer},
    {"Loads, who knows how long", AddLoading},
    {"Sounds of an animation", AddChestSounds},
    {"Heard at once", AddSoundOfItsOwn},
    {"Two texts in one", AddTexts},
};

}  // namespace

void BuildMotionScene() {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->Object()->tag = "MainCamera";
    camera->background = Color::Hex(0x9BD3F0);
    Ui screen = Ui::Screen("Motion", Sheet::Tools);
    auto room = screen.Box("Cards").Fill(40, 30, 40, 30);
    auto grid = room.Add<GridLayout>();
    grid->cell = card;
    grid->spacing = {20, 20};
    for (const Sample& sample : samples) {
        auto plate = room.Panel(sample.name).Size(card.x, card.y);
        plate.Text(sample.name, 32).Hang(0.5f, 0).At(0, 22).Size(card.x - 40, 46).Shrink(18);
        sample.add(plate.Box("Stage").At(0, 28).Size(stage.x, stage.y));
    }
    // Whatever begins when it is shown begins once more.
    auto again = room.Button("Show again", Look::Primary).Size(card.x, card.y);
    again->onClick.Add(Ref<::Button>(again), [cards = room.Object()] {
        for (int i = 0; i + 1 < cards->ChildCount(); ++i) {
            cards->Child(i)->SetActive(false);
            cards->Child(i)->SetActive(true);
        }
    });
}
