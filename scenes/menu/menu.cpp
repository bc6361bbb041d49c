#include "scenes/menu/menu.h"

#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/ui/layout.h"
#include "home/match/main_menu_controller.h"
#include "home/progression/cards/notify_dot_with_upgrades_handler.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/menu_forge_progress_tracker.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/shell/day_watch.h"
#include "home/shell/settings_key.h"
#include "home/store/iap/iap_arena_scaling_config_so.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/career/game_controller.h"
#include "player/career/profile_icon.h"
#include "player/purse/currency_controller.h"
#include "player/purse/economy_controller.h"
#include "player/purse/economy_scaling_config_so.h"
#include "scenes/kit/find.h"
#include "scenes/kit/ui.h"
#include "scenes/menu/layers.h"
#include "scenes/menu/name_change.h"
#include "scenes/menu/news.h"
#include "scenes/shell/settings_screen.h"
#include "scenes/shell/top_bars.h"
#include "ui/button.h"
#include "ui/motion/infinite_move_image.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/panel_controller.h"

namespace {

// From a single piece to a heap.
void AddCurrencyPictures(CurrencyController& currencies) {
    using enum CurrencyType;
    for (auto [type, name] : {std::pair{Coin, "coin"}, {Wood, "wood"}, {Gems, "gem"}, {WildCard, "wildcard"}}) {
        CurrencyVisualData& visual = currencies.currencyVisuals.emplace_back(type);
        for (int tier = 1; tier <= 4; ++tier)
            visual.sprites.push_back(Sprite::Find(Format("currencies/{0}_{1}", name, tier)));
        // The forge shows the fourth of gems, and for its pass the one after it, which must be the larger heap.
        if (type == Gems) visual.sprites.insert(visual.sprites.begin() + 2, visual.sprites[2]);
    }
}

// A red number on a corner: so much waits there.
Ref<NotifyDotWithUpgradesHandler> AddDot(Ui button) {
    auto badge = button.Panel("Badge", Look::Danger).Hang(1, 1).At(14, 14).Size(62, 62).Untouchable();
    auto dot = badge.Add<NotifyDotWithUpgradesHandler>();
    dot->numberField = badge.Text("", 38).Fill(2, 8, 2, 0);
    badge.Hidden();
    return dot;
}

// Who the player is. A tap on the portrait tells more, one on the name changes it.
void AddProfile(Ui screen, Ref<MenuPanel> menu, Ref<GameController> game) {
    auto card = screen.Panel("Profile", Look::Card).Hang(0, 1).At(36, -28).Size(560, 150);
    card.As<::Button>().OnClick(game, &GameController::OpenNameChange);
    auto frame = card.Panel("Portrait", Look::TabOff).Hang(0, 0.5f).At(16, 4).Size(118, 118);
    frame.As<::Button>().OnClick(menu, &MenuPanel::OpenProfileInfo);
    menu->profileIcon = frame.Add<ProfileIcon>();
    menu->profileIcon->icon = frame.Picture("profile/knight").Fill(8, 14, 8, 8).Untouchable();
    menu->profileDot = AddDot(frame);
    menu->nameField = card.Text("", 52).Hang(0, 0.5f).At(156, 4).Size(380, 90).Align(0).Shrink(22);
}

// Ways to other screens, side by side or one below the other. Those that are closed leave no gap.
Ui AddWays(Made<UiRect> box, LineLayout::Direction direction, float side) {
    auto line = box.Add<LineLayout>();
    line->direction = direction;
    line->spacing = 14;
    line->alignment = {side, 1};
    return box;
}

Made<::Button> AddWay(Ui column, const char* picture, const char* words, Look look, Vec2 size,
                      Ref<Label>* caption = nullptr) {
    auto plate = column.Panel(words, look).Size(size.x, size.y);
    const float side = size.y - 68;
    plate.Picture(picture).Hang(0.5f, 1).At(0, -8).Size(side, side).Untouchable();
    auto text = plate.Text(Words(words), 34).Hang(0.5f, 0).At(0, 14).Size(size.x - 16, 46).Shrink(20);
    if (caption) *caption = text.Ticking();
    return Made<::Button>(plate.Add<Tessaro::Button>());
}

// What the player builds and leads.
void AddMainWays(Ui screen, Ref<MenuPanel> menu, const Ref<CastleBuildingController>& castle) {
    const Vec2 size{176, 196};
    auto column =
        AddWays(screen.Box("Ways").Hang(0, 1).At(36, -202).Size(size.x, 640), LineLayout::Direction::Column, 0);
    auto building = AddWay(column, "icons/castle", "menu_castle", Look::Secondary, size);
    building.OnClick(menu, &MenuPanel::OnCastleButtonClicked);
    menu->castleButton = building.Object();
    if (castle) {
        auto dot = AddDot(building);
        castle->numberOfUpgradeAvailableMenuField = dot->numberField;
        castle->alert = dot->Object();
    }
    auto units = AddWay(column, "quests/helmet", "menu_units", Look::Secondary, size);
    units.OnClick(menu, &MenuPanel::OnUnitsButtonClicked);
    menu->unitsButton = units.Object();
    menu->unitsDot = AddDot(units);
    auto items = AddWay(column, "quests/bag", "menu_items", Look::Secondary, size);
    items.OnClick(menu, &MenuPanel::OnUtilitiesButtonClicked);
    menu->utilitiesButton = items.Object();
    menu->utilitiesDot = AddDot(items);
}

// What every day brings. The weekly leaderboard stands at the right end of the row.
void AddDailyWays(Ui screen, Ref<MenuPanel> menu, const Ref<LoginStreakController>& streak) {
    const Vec2 size{150, 150};
    auto row = AddWays(screen.Box("Daily").Hang(1, 1).At(-200, -186).Size(3 * size.x + 28, size.y),
                       LineLayout::Direction::Row, 1);
    auto shop = AddWay(row, "quests/stall", "menu_shop", Look::TabOff, size);
    shop.OnClick(menu, &MenuPanel::OnShopButtonClicked);
    menu->shopButton = shop.Object();
    menu->shopDot = AddDot(shop);
    Ref<Label> timeLeft;
    auto days = AddWay(row, "quests/calendar", "menu_streak", Look::TabOff, {184, size.y}, &timeLeft);
    days.OnClick(menu, &MenuPanel::OnStreakButtonClicked);
    menu->streakButton = days.Object();
    if (streak) {
        auto dot = AddDot(days);
        dot->numberField->SetText("!");
        streak->notifyDot = dot->Object();
        streak->timeLeftOnMenuButton = timeLeft;
        auto count = days.Panel("Streak", Look::Legendary).Hang(0, 1).At(6, -6).Size(50, 50).Untouchable();
        streak->streakTextOnMenuButton = count.Text("", 36).Fill(2, 8, 2, 2).Shrink(18);
    }
    auto quests = AddWay(row, "quests/scroll", "menu_quests", Look::TabOff, size);
    quests.OnClick(menu, &MenuPanel::OnQuestsButtonClicked);
    menu->questsButton = quests.Object();
    menu->questsDot = AddDot(quests);
}

void AddBattleButton(Ui screen, Ref<MenuPanel> menu, Ref<MainMenuController> match) {
    auto breathing = screen.Box("BattlePlace").Hang(1, 0).At(-42, 32).Size(520, 230).Box("Breathing");
    auto button =
        breathing.Button("", Look::Primary).Size(510, 210).OnClick(match, &MainMenuController::PlayGameFromMainButton);
    button.Picture("icons/sword").Hang(0, 0.5f).At(22, 10).Size(140, 140).Untouchable();
    button.Text(Words("menu_battle"), 88).Fill(160, 26, 26, 10).Shrink(40);
    menu->battleButton = button;
    // From time to time a light runs over it.
    auto glass = button.Box("Glass").Fill(16, 24, 16, 14);
    glass.Add<Mask>();
    auto light = glass.Picture("ui/white").Size(64, 420).Colour(Color::White().WithAlpha(0.28f)).Untouchable();
    light->Place().SetLocalAngle(-20);
    auto sweep = light.Add<InfiniteMoveImage>();
    sweep->target = light->Get<UiRect>();
    sweep->xRange = {-420, 420};
    sweep->moveSpeed = 0.9f;
    sweep->pauseDuration = 4;
    sweep->button = menu->battleButton;
    auto breath = breathing.Add<InfinitePulse>();
    breath->pulseScale = 1.04f;
    breath->pulseDuration = 0.9f;
}

}  // namespace

void AddMenu(Ref<SceneObject> controllers) {
    auto match = Find<MainMenuController>(controllers);
    auto game = Find<GameController>(controllers);
    auto screen = On(controllers, MenuLayer::Menu).Box("Menu").Fill();
    auto menu = screen.Add<MenuPanel>();
    menu->canvasGroup = screen.Add<CanvasGroup>();
    auto panels = Find<PanelController>(controllers);
    panels->firstPanel = menu;
    panels->blockerObject =
        On(controllers, MenuLayer::Guard).Picture("ui/white").Fill().Colour(Color::Clear()).Hidden().Object();
    AddProfile(screen, menu, game);
    AddMainWays(screen, menu, Find<CastleBuildingController>(controllers));
    AddDailyWays(screen, menu, Find<LoginStreakController>(controllers));
    AddBattleButton(screen, menu, match);
    screen.IconButton("settings", Look::Secondary)
        .Hang(1, 1)
        .At(-36, -28)
        .Size(120, 120)
        .OnClick(menu, &MenuPanel::OnSettingsButtonClicked);

    AddCurrencyPictures(*Find<CurrencyController>(controllers));
    if (auto economy = Find<EconomyController>(controllers)) {
        economy->economyScalingConfig = Assets<EconomyScalingConfigSO>::Load("config/economy_scaling");
        economy->iapArenaScalingConfig = Assets<Ravelok::IAPArenaScalingConfigSO>::Load("config/iap_arena_scaling");
    }
    AddTopBars(On(controllers, MenuLayer::TopBar), On(controllers, MenuLayer::ShopBar));
    auto settings = On(controllers, MenuLayer::Settings);
    AddSettings(settings, game);
    settings.Add<SettingsKey>();
    match->mainMenuUI->Add<DayWatch>();
    AddNameChange(On(controllers, MenuLayer::NameChange), game);
    const auto aside = [&](const char* icon, float y) {
        return screen.IconButton(icon, Look::Secondary).Hang(0, 1).At(610, y).Size(88, 88);
    };
    aside("info", -28).OnClick(AddNews(On(controllers, MenuLayer::News)), &PopUp::Open);
    aside("megaphone", -130).OnClick(game, &GameController::OnShareButtonClick);
    aside("globe", -232).OnClick(menu, &MenuPanel::OpenGlobalLeaderboard);
}

void ArrangeMenu(Ref<SceneObject> controllers) {
    auto menu = Find<PanelController>(controllers)->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included);
    if (auto forge = menu->Object()->GetInChildren<MenuForgeProgressTracker>(SceneObject::Inactive::Included)) {
        forge->Place().SetLocalScale(Vec3::One() * 0.93f);
        forge->Get<UiRect>()->SetAnchoredPosition({136, 36});
    }
}
