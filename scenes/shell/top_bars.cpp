#include "scenes/shell/top_bars.h"

#include "engine/ui/layout.h"
#include "home/shell/currency_entry_item.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "scenes/kit/currency_icon.h"

namespace {

using enum CurrencyType;

// Where the plus beside each currency leads.
constexpr void (CurrencyEntryItem::*ways[])() = {&CurrencyEntryItem::ScrollToCoins, &CurrencyEntryItem::ScrollToWood,
                                                 &CurrencyEntryItem::ScrollToGems,
                                                 &CurrencyEntryItem::ScrollToWildCards};

// What each screen spends.
struct LayoutContent {
    CurrencySetupType type;
    std::vector<CurrencyType> currencies;
};
const LayoutContent layouts[] = {
    {CurrencySetupType::MainMenu, {WildCard, Wood, Coin, Gems}},
    {CurrencySetupType::Units, {Coin, Gems, WildCard}},
    {CurrencySetupType::Castle, {Wood, Coin, Gems}},
    {CurrencySetupType::Utilities, {Wood, Coin, Gems}},
    {CurrencySetupType::Leaderboard, {Coin, Gems}},
    {CurrencySetupType::Shop, {}},  // it has a bar of its own
    {CurrencySetupType::ChestOpening, {Wood, Coin, Gems, WildCard}},
    {CurrencySetupType::Quests, {Wood, Coin, Gems}},
    {CurrencySetupType::None, {}},
};

// A dark pill with the icon on its left end, the number, and a plus that leads to the shop.
CurrencyEntry AddCounter(Ui row, CurrencyType type) {
    auto pill = row.Panel(IconOf(type), Look::Inset).Size(270, 76);
    auto icon = pill.Picture(IconOf(type)).Hang(0, 0.5f).At(-22, 2).Size(92, 92).Untouchable();
    auto number = pill.Text("0", 42).Fill(62, 0, 58, 0).Shrink(24);
    auto item = pill.Add<CurrencyEntryItem>();
    auto plus =
        pill.IconButton("plus", Look::Primary).Hang(1, 0.5f).At(12, 0).Size(68, 68).OnClick(item, EntryOf(ways, type));
    plus.Object()->Child(0)->Get<UiRect>()->SetSize({40, 40});
    item->plusButton = plus.Object();
    return {type, icon->Get<UiRect>(), number, 0};
}

// Appears beside the currencies as long as experience comes in or is handed out.
Made<ImageView> AddForgeCounter(Ui row, UICurrencySetup& setup) {
    auto pill = row.Panel("ForgeExp", Look::Inset).Size(220, 76).Hidden();
    pill.Add<LayoutElement>()->ignoresLayout = true;
    pill.Hang(0, 0.5f).At(210, 0);
    setup.forgeIconRect =
        pill.Picture("forge/anvil").Hang(0, 0.5f).At(-22, 4).Size(96, 96).Untouchable()->Get<UiRect>();
    setup.forgeExpText = pill.Text("0", 42).Fill(66, 0, 16, 0);
    setup.forgeExpCurrencyGO = pill.Object();
    return pill;
}

Ref<UICurrencySetup> AddLayout(Ui bar, const LayoutContent& content) {
    auto row = bar.Box("Currencies").Hang(1, 0.5f).At(-190, 0).Size(1400, 100);
    auto line = row.Add<LineLayout>();
    line->spacing = 44;  // four of them leave room for the player's card
    line->alignment = {1, 0.5f};
    auto setup = row.Add<UICurrencySetup>();
    setup->currencySetupType = content.type;
    for (CurrencyType type : content.currencies) setup->currencyEntries.push_back(AddCounter(row, type));
    using enum CurrencySetupType;
    if (content.type == MainMenu || content.type == Castle || content.type == Units || content.type == Utilities)
        AddForgeCounter(row, *setup);
    return setup;
}

// The way home slides in from the right edge.
Ref<Button> AddHomeButton(Ui bar, Ref<TopBarPanel> panel) {
    auto home = bar.IconButton("castle", Look::Secondary).Hang(1, 0.5f).At(400, 0).Size(120, 120);
    home.Add<WayOut>()->leadsHome = true;
    return home.OnClick(panel, &TopBarPanel::OnHomeClicked);
}

template <class Bar>
Ref<Bar> AddBar(Ui canvas, const char* name) {
    auto strip = canvas.Box(name).Hang(0.5f, 1);
    strip->SetAnchors({0, 1}, {1, 1});
    strip->SetOffsets({40, -150}, {-30, -20});
    auto panel = strip.Add<Bar>();
    panel->canvasGroup = strip.Add<CanvasGroup>();
    return panel;
}

void HideWildCards(const Ref<TopBarPanel>& bar) {
    auto menu = bar->Object()->GetInChildren<UICurrencySetup>(SceneObject::Inactive::Included);
    auto hider = bar->Object()->Add<MainMenuWildCardHider>();
    hider->wildCardDisplay = menu->GetCurrencyIconRect(WildCard)->Object()->Parent();
    hider->HideWildCardDisplay();
}

Ref<UiParticles> AddFlight(Ui panel, const char* picture) {
    auto burst = panel.Box(picture).Size(10, 10).Add<UiParticles>();
    burst->sprite = Sprite::Find(picture);
    burst->count = 12;
    return burst;
}

}  // namespace

void AddTopBars(Ui layer, Ui shopLayer) {
    auto bar = AddBar<TopBarPanel>(layer, "TopBar");
    bar->alwaysOpen = true;
    for (const LayoutContent& content : layouts) AddLayout(Ui(bar->Object()), content)->Object()->SetActive(false);
    HideWildCards(bar);
    bar->homeButton = AddHomeButton(Ui(bar->Object()), bar);
    bar->homeButton->Object()->SetActive(false);

    auto shopBar = AddBar<TopBarPanelIAP>(shopLayer, "ShopTopBar");
    shopBar->setup = AddLayout(Ui(shopBar->Object()), {CurrencySetupType::Shop, {Wood, Coin, Gems, WildCard}});
    shopBar->setup->Get<UiRect>()->SetAnchoredPosition({-320, 0});
    // Between the shop's name and its currencies.
    AddForgeCounter(Ui(shopBar->setup->Object()), *shopBar->setup).At(10, 0)->Place().SetLocalScale(Vec3::One() * 0.7f);
    Ui(shopBar->Object())
        .IconButton("settings", Look::Secondary)
        .Hang(1, 0.5f)
        .At(-140, 0)
        .Size(108, 108)
        .OnClick(shopBar, &TopBarPanelIAP::OnSettingsClicked);

    auto sky = layer.Box("RewardFlights").Fill();
    auto flights = sky.Add<CurrencyParticlePanel>();
    flights->canvasGroup = sky.Add<CanvasGroup>();
    flights->alwaysOpen = true;
    flights->coinsPI = AddFlight(sky, "icons/coin");
    flights->woodPI = AddFlight(sky, "icons/wood");
    flights->gemsPI = AddFlight(sky, "icons/gem");
    flights->wildCardsPI = AddFlight(sky, "icons/wildcard");
}
