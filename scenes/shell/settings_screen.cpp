#include "scenes/shell/settings_screen.h"

#include "core/localization/localization.h"
#include "engine/ui/layout.h"
#include "home/shell/setting_controller.h"
#include "home/shell/settings_language_handler.h"
#include "player/career/game_controller.h"
#include "ui/tap_beside.h"

using Quillon::Distribution::Localization;

namespace {

// A picture, a name, and a switch made of two pictures.
SettingsPanel::Switch AddSwitch(Ui rows, int place, const char* icon, const char* key, Ref<SettingsPanel> panel,
                                void (SettingsPanel::*toggle)()) {
    auto row = rows.Box(key).Hang(0.5f, 1).At(0, -14 - 92 * float(place)).Size(700, 88);
    row.Picture(icon).Hang(0, 0.5f).At(0, 0).Size(72, 72);
    row.Text(Words(key), 42).At(0, 0).Size(460, 80).Align(0);
    auto plate = row.Picture("ui/switch_off").Hang(1, 0.5f);
    plate->SetColor(Color::Clear());
    plate.As<::Button>().OnClick(panel, toggle);
    return {plate.Picture("ui/switch_on").Untouchable().Object(),
            plate.Picture("ui/switch_off").Untouchable().Object()};
}

Ref<Slider> AddBattleBar(Ui panel, float x, const char* key, Color color, Ref<Label>& amount) {
    auto box = panel.Box(key).Hang(0.5f, 0).At(x, 160).Size(360, 110);
    box.Text(Words(key), 34).Hang(0, 1).Size(240, 44).Align(0);
    amount = box.Text("0", 38).Hang(1, 1).Size(120, 44).Align(1);
    auto bar = box.Bar().Hang(0.5f, 0).Size(360, 50);
    bar->fill->Get<Graphic>()->SetColor(color);
    return bar;
}

void AddLanguage(Ui grid, const std::string& code) {
    auto card = grid.Panel(code.c_str(), Look::TabOff).Size(250, 130);
    auto language = card.Add<LanguageButton>();
    language->languageCode = code;
    language->button = card.Add<::Button>();
    language->languageIcon = card.Picture("flags/" + code).Hang(0, 0.5f).At(14, 4).Size(84, 60).Untouchable();
    card.Text(Localization::GetTranslation("language_name", code), 32).Fill(102, 10, 10, 6).Shrink(16);
    language->activeOverlay = card.Picture("icons/tick").Hang(1, 1).At(14, 14).Size(54, 54).Untouchable().Object();
    language->selectedOverlay =
        card.Panel("Chosen", Look::Glowing).Fill().Colour(Color::White().WithAlpha(0.45f)).Untouchable().Object();
}

Ref<SettingsLanguageHandler> AddLanguages(Ui settings) {
    auto dim = settings.Picture("ui/white").Fill(-2000, -1000, -2000, -1000).Colour(Palette::Ink.WithAlpha(0.6f));
    auto window = dim.Panel("Languages").Size(1420, 800);
    window.Text(Words("settings_languages"), 64).Hang(0.5f, 1).At(0, -24);
    auto handler = settings.Add<SettingsLanguageHandler>();
    handler->languageSelectionWindow = dim.Object();
    auto room = window.Panel("Room", Look::Inset).Fill(50, 190, 50, 130);
    auto grid = room.Box("Grid").Fill(20, 20, 20, 20);
    const auto codes = Localization::LanguageCodes();
    auto cells = grid.Add<GridLayout>();
    cells->spacing = {6, 16};
    cells->columns = 5;
    // However many there are, all of them are seen at once.
    const auto rows = float((int(codes.size()) + cells->columns - 1) / cells->columns);
    constexpr float height = 440;  // of the grid
    cells->cell = {250, std::min(130.f, (height + cells->spacing.y) / rows - cells->spacing.y)};
    for (const std::string& code : codes) AddLanguage(grid, code);
    handler->languageButtonParent = grid.Object();

    auto button = [&](const char* key, Look look, float x) {
        return window.Button(Words(key), look).Hang(0.5f, 0).At(x, 44).Size(400, 120);
    };
    auto close = button("generic_close", Look::Secondary, -220);
    close.LeadsOut();
    handler->closeButton = close;
    handler->switchButton = button("settings_switch", Look::Primary, 220);
    auto overlay = dim.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.8f));
    overlay.Text(Words("generic_loading"), 60);
    handler->switchingLanguageOverlay = overlay.Object();
    dim.Hidden();
    return handler;
}

// Opens the window of languages; the handler looks at the present one each time.
class LanguageWindowOpener : public Component {
public:
    Ref<SettingsLanguageHandler> languages;
    void Open() {
        languages->languageSelectionWindow->SetActive(true);
        languages->Init();
    }
};

}  // namespace

Ref<SettingsPanel> AddSettings(Ui canvas, Ref<GameController> game) {
    auto screen = canvas.Box("Settings").Fill();
    auto panel = screen.Add<SettingsPanel>();
    panel->canvasGroup = screen.Add<CanvasGroup>();
    auto beside = screen.Picture("ui/white").Fill(-2000, -1000, -2000, -1000).Colour(Palette::Ink.WithAlpha(0.6f));

    // The window unrolls from its middle; what it holds keeps its size behind the edge.
    auto frame = screen.Box("Window").Size(880, 940);
    frame.Add<Mask>()->inset = -30;
    panel->windowRect = frame;
    auto window = frame.Panel("Plate").Size(880, 940);
    window.Text(Words("settings_title"), 64).Hang(0.5f, 1).At(0, -24);
    const auto corner = [&](const char* picture, float side, float x, void (SettingsPanel::*way)()) {
        auto button = window.Button("", Look::Secondary).Hang(side, 1).At(x, -16).Size(96, 92).OnClick(panel, way);
        button.Picture(picture).At(0, 5).Size(66, 66).Untouchable();
        return button.Object();
    };
    panel->profileButtonGO = corner("profile/knight", 0, 50, &SettingsPanel::OpenProfileInfoPanel);
    panel->leaderboardButtonGO = corner("icons/globe", 0, 156, &SettingsPanel::OpenGlobalLeaderboard);
    corner("icons/help", 1, -86, &SettingsPanel::OpenCustomServer);
    auto rows = window.Panel("Rows", Look::Inset).Hang(0.5f, 1).At(0, -116).Size(780, 490);
    panel->sfx = AddSwitch(rows, 0, "icons/sound", "settings_sounds", panel, &SettingsPanel::ToggleSFX);
    panel->music = AddSwitch(rows, 1, "icons/music", "settings_music", panel, &SettingsPanel::ToggleMusic);
    panel->vibration =
        AddSwitch(rows, 2, "icons/vibration", "settings_vibration", panel, &SettingsPanel::ToggleVibration);
    panel->notifications =
        AddSwitch(rows, 3, "icons/notice", "settings_notifications", panel, &SettingsPanel::ToggleNotifications);
    panel->performance =
        AddSwitch(rows, 4, "icons/clock", "settings_performance", panel, &SettingsPanel::TogglePerformance);
    panel->winsSlider = AddBattleBar(window, -200, "settings_wins", Color::White(), panel->winsAmountText);
    panel->lossesSlider = AddBattleBar(window, 200, "settings_losses", Color::Hex(0xFF8A7A), panel->lossesAmountText);

    auto opener = screen.Add<LanguageWindowOpener>();
    auto languages = window.Button(Words("settings_languages"), Look::Secondary);
    languages.Hang(0.5f, 0).At(0, 34).Size(420, 112).OnClick(opener, &LanguageWindowOpener::Open);
    panel->languageButtonGO = languages.Object();
    auto codes = window.IconButton("ticket", Look::Special).Hang(0.5f, 0).At(300, 34).Size(112, 112);
    codes.OnClick(game, &GameController::OnCDKButtonClick);
    screen.Add<SettingController>()->CDKButton = codes.Object();
    auto purchases = window.IconButton("restore", Look::Special).Hang(0.5f, 0).At(-300, 34).Size(112, 112);
    purchases.OnClick(game, &GameController::OnRestorePurchaseClick);
    // It slides in from the right and comes to rest on the window's corner, however wide the screen is.
    auto wayOut = screen.Box("Way out").Size(1892, 940);
    panel->backButton = wayOut.IconButton("close", Look::Danger)
                            .Hang(1, 0.5f)
                            .At(500, 452)
                            .Size(108, 108)
                            .OnClick(panel, &SettingsPanel::ForceClose);
    beside.Add<TapBeside>()->cross = panel->backButton;
    opener->languages = AddLanguages(screen);
    return panel;
}
