#include "scenes/start_scene.h"

#include "engine/base/format.h"
#include "engine/draw/camera.h"
#include "scenes/sound_settings.h"
#include "scenes/ui.h"

namespace {

// Each is needed soon after the start, and takes a moment to make.
const char* const soonNeeded[] = {"ui/panel",     "ui/card",          "ui/inset",         "ui/button_primary", "ui/button_danger",
                                  "icons/coin",   "icons/wood",       "icons/gem",        "icons/wildcard",    "icons/trophy",
                                  "effects/dot",  "effects/smoke",    "blocks/warm_wall", "blocks/cold_wall",  "shapes/round"};

void BuildSettings(Ui screen, Ref<SoundSettings> settings) {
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

}  // namespace

void BuildStartScene() {
    SceneObject::Create("Camera")->Add<Camera>()->Object()->tag = "MainCamera";

    Ui screen = Ui::Screen("Start");
    screen.Picture("screens/key").Fill()->SetAspect(ImageView::Aspect::Cover);
    auto settings = screen.Add<SoundSettings>();
    auto progress = screen.Add<StartProgress>();

    auto bar = screen.Bar().Hang(0.5f, 0).At(0, 90).Size(900, 70);
    progress->bar = bar;
    progress->percent = bar.Text("0%", 42).Fill();
    screen.IconButton("settings", Look::Secondary).Hang(1, 1).At(-40, -40).OnClick(settings, &SoundSettings::Open);
    BuildSettings(screen, settings);
}

void StartProgress::OnStarted() { Start(Prepare()); }

Routine StartProgress::Prepare() {
    std::vector<std::shared_ptr<const Sprite>> prepared;
    float shown = 0;
    for (size_t i = 0; i < std::size(soonNeeded); ++i) {
        prepared.push_back(Sprite::Find(soonNeeded[i]));
        float target = float(i + 1) / float(std::size(soonNeeded));
        while (shown < target) {
            shown = std::min(target, shown + Time::UnscaledDelta() * 0.7f);
            Show(shown);
            co_await NextFrame();
        }
    }
}

void StartProgress::Show(float share) {
    bar->SetQuietly(share);
    percent->SetText(Format("{0}%", int(share * 100)));
}
