#include "scenes/menu/menu.h"

#include "castle/castle_building_controller.h"
#include "core/economy/currency_controller.h"
#include "core/economy/economy_controller.h"
#include "core/economy/economy_scaling_config_so.h"
#include "core/game/game_controller.h"
#include "core/game/main_menu_controller.h"
#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "progression/menu_panel.h"
#include "retention/profile_icon.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/name_change.h"
#include "scenes/menu/news.h"
#include "scenes/shell/settings_screen.h"
#include "scenes/shell/top_bars.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/panel_controller.h"
#include "ui/shell/settings_key.h"

using Quillon::Distribution::Localization;

namespace {

template <class Controller>
Ref<Controller> Find(const Ref<SceneObject>& controllers) {
    return controllers->GetInChildren<Controller>(SceneObject::Inactive::Included);
}

// From a single piece to a heap.
void AddCurrencyPictures(CurrencyController& currencies) {
    using enum CurrencyType;
    for (auto [type, name] : {std::pair{Coin, "coin"}, {Wood, "wood"}, {Gems, "gem"}, {WildCard, "wildcard"}}) {
        CurrencyVisualData& visual = currencies.currencyVisuals.emplace_back(type);
        for (int tier = 1; tier <= 4; ++tier)
            visual.sprites.push_back(Sprite::Find(Format("currencies/{0}_{1}", name, tier)));
    }
}

void AlignLeft(const Ref<Label>& label) {
    label->Change([](TextFormat& f) {
        f.alignment = {0, 0.5f};
        f.smallestSize = 22;
    });
}

// Who the player is. A tap changes the name.
void AddProfile(Ui screen, Ref<MenuPanel> menu, Ref<GameController> game) {
    auto card = screen.Panel("Profile", Look::Card).Hang(0, 1).At(36, -28).Size(560, 150);
    Made<::Button>(card.Add<::Button>()).OnClick(game, &GameController::OpenNameChange);
    auto frame = card.Panel("Portrait", Look::TabOff).Hang(0, 0.5f).At(16, 4).Size(118, 118).Untouchable();
    menu->profileIcon = frame.Add<ProfileIcon>();
    menu->profileIcon->icon = frame.Picture("profile/knight").Fill(8, 14, 8, 8).Untouchable();
    menu->nameField = card.Text("", 52).Hang(0, 0.5f).At(156, 4).Size(380, 90);
    AlignLeft(menu->nameField);
}

// How far up the player has got, and how much is missing to the next arena.
void AddArena(Ui screen, Ref<MenuPanel> menu) {
    auto card = screen.Panel("Arena", Look::Card).Hang(0, 0).At(36, 36).Size(640, 190).Untouchable();
    card.Picture("icons/trophy").Hang(0, 0.5f).At(22, 4).Size(130, 130).Untouchable();
    menu->arenaField = card.Text("", 46).Hang(0, 1).At(170, -18).Size(440, 66);
    AlignLeft(menu->arenaField);
    auto bar = card.Bar().Hang(0, 0).At(166, 32).Size(440, 66);
    menu->arenaBar = bar;
    menu->trophiesField = bar.Text("", 38).Fill(10, 0, 10, 0);
}

// A red number tells how much of it can be built or improved right now.
void AddCastleButton(Ui screen, Ref<MenuPanel> menu, const Ref<CastleBuildingController>& castle) {
    auto button = screen.IconButton("castle", Look::Secondary)
                      .Hang(0, 0)
                      .At(36, 250)
                      .Size(170, 170)
                      .OnClick(menu, &MenuPanel::OnCastleButtonClicked);
    button.Object()->Child(0)->Get<UiRect>()->SetSize({122, 122});
    if (!castle) return;
    auto badge = button.Panel("Badge", Look::Danger).Hang(1, 1).At(16, 16).Size(70, 70).Untouchable();
    castle->numberOfUpgradeAvailableMenuField = badge.Text("", 42).Fill(4, 6, 4, 0);
    castle->alert = badge.Hidden().Object();
}

void AddBattleButton(Ui screen, Ref<MenuPanel> menu, Ref<MainMenuController> match) {
    auto breathing = screen.Box("BattlePlace").Hang(1, 0).At(-50, 40).Size(620, 230).Box("Breathing");
    auto button =
        breathing.Button("", Look::Primary).Size(600, 210).OnClick(match, &MainMenuController::PlayGameFromMainButton);
    button.Picture("icons/sword").Hang(0, 0.5f).At(28, 10).Size(150, 150).Untouchable();
    button.Text(Localization::GetTranslation("menu_battle"), 92).Fill(180, 26, 40, 10)->Change([](TextFormat& f) {
        f.smallestSize = 40;
    });
    menu->battleButton = button;
    auto breath = breathing.Add<InfinitePulse>();
    breath->pulseScale = 1.04f;
    breath->pulseDuration = 0.9f;
}

}  // namespace

void AddMenu(Ref<SceneObject> controllers) {
    auto panels = Find<PanelController>(controllers);
    auto match = Find<MainMenuController>(controllers);
    auto game = Find<GameController>(controllers);
    Ui canvas(panels->canvas);
    auto root = canvas.Box("MenuUI").Fill();
    match->mainMenuUI = root.Object();
    match->inGameUI = canvas.Box("BattleUI").Fill().Hidden().Object();  // below the settings

    auto screen = root.Box("Menu").Fill();
    auto menu = screen.Add<MenuPanel>();
    menu->canvasGroup = screen.Add<CanvasGroup>();
    panels->firstPanel = menu;
    AddProfile(screen, menu, game);
    AddArena(screen, menu);
    AddCastleButton(screen, menu, Find<CastleBuildingController>(controllers));
    AddBattleButton(screen, menu, match);
    screen.IconButton("settings", Look::Secondary)
        .Hang(1, 1)
        .At(-36, -28)
        .Size(120, 120)
        .OnClick(menu, &MenuPanel::OnSettingsButtonClicked);

    AddCurrencyPictures(*Find<CurrencyController>(controllers));
    if (auto economy = Find<EconomyController>(controllers))
        economy->economyScalingConfig = Assets<EconomyScalingConfigSO>::Load("config/economy_scaling");
    AddTopBars(root);
    AddSettings(canvas);
    canvas.Add<SettingsKey>();
    AddNameChange(canvas, game);
    screen.IconButton("info", Look::Secondary)
        .Hang(0, 1)
        .At(36, -200)
        .Size(110, 110)
        .OnClick(AddNews(canvas), &PopUp::Open);
}
