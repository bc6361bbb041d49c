#include "scenes/retention/forge_screens.h"

#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/retention/forge/forge_pass_timer_presenter.h"
#include "home/retention/forge/forge_reward_items.h"
#include "home/retention/forge/infinite_scroll_rect.h"
#include "home/retention/forge/scrollable_forge_panel.h"
#include "scenes/kit/window.h"
#include "scenes/retention/forge_road.h"
#include "scenes/retention/hub_screens.h"

using HubPieces::AddPanel;

namespace {

constexpr Vec2 windowSize{2160, 800};

// Closes the panel when anything beside it is touched.
template <class P>
void AddShade(Ui screen, const Ref<P>& panel) {
    auto shade = screen.Picture("ui/white").Fill().Colour(Palette::Ink.WithAlpha(0.7f));
    Made<::Button>(shade.template Add<::Button>()).OnClick(panel, &P::ForceClose);
}

// Whether the player has the pass, and how long, or the way to it.
void AddHeader(Ui window, const Ref<ScrollableForgePanel>& panel) {
    auto row = window.Box("Header").Hang(0.5f, 1).At(0, -24).Size(2000, 130);
    auto line = row.Add<LineLayout>();
    line->spacing = 30;
    line->alignment = {0.5f, 0.5f};
    const auto wish = [](Ui element, Vec2 room) {
        auto size = element.Add<LayoutElement>();
        size->preferredWidth = room.x;
        size->preferredHeight = room.y;
        return size;
    };
    auto title = row.Panel("Title", Look::Inset).Untouchable();
    panel->titleBarLayoutElement = wish(title, {700, 110});
    panel->purchasedOrNotWidth = {640, 640};
    title.Picture("forge/anvil").Hang(0, 0.5f).At(16, 4).Size(120, 120).Untouchable();
    title.Text(Words("forge_title"), 52).Fill(140, 42, 30, 4).Shrink(20);
    title.Text(Words("forge_use"), 32).Fill(140, 8, 24, 62).Shrink(20);

    auto owned = row.Panel("Owned", Look::Legendary).Untouchable();
    wish(owned, {1150, 110});
    owned.Picture("forge/pass").Hang(0, 0.5f).At(20, 4).Size(120, 96).Untouchable();
    owned.Text(Words("forgePass_active"), 42).Fill(150, 20, 330, 10).Shrink(20);
    auto timer = owned.Panel("Timer", Look::Inset).Hang(1, 0.5f).At(-24, 4).Size(290, 70).Untouchable();
    timer.Picture("icons/clock").Hang(0, 0.5f).At(-14, 0).Size(76, 76).Untouchable();
    auto presenter = window.Object()->Parent()->Add<ForgePassTimerPresenter>();
    presenter->temporaryPassInfo = timer.Object();
    presenter->passExpiresField = timer.Text("", 38).Fill(64, 0, 14, 0);
    panel->passPurchasedContent = owned.Object();

    auto offer = row.Panel("Offer", Look::Card).Untouchable();
    wish(offer, {1150, 110});
    offer.Picture("forge/pass").Hang(0, 0.5f).At(20, 4).Size(120, 96).Untouchable();
    offer.Text(Words("forgePass_offer"), 44).Fill(150, 20, 360, 10).Shrink(20);
    auto shine = offer.Panel("Shine", Look::Glowing).Hang(1, 0.5f).At(-16, 4).Size(330, 92).Untouchable();
    panel->activateBtnShineEffect = shine.Object();
    auto get = offer.Button(Words("forgePass_activate"), Look::Price).Hang(1, 0.5f).At(-16, 4).Size(330, 92);
    get.OnClick(panel, &ScrollableForgePanel::NavigateToForgeSectionInShop);
    panel->activateButton = get;
    auto lock = offer.Panel("Locked", Look::Off).Hang(1, 0.5f).At(-16, 4).Size(330, 92);
    lock.Picture("icons/lock").Size(70, 70).At(0, 4).Untouchable();
    panel->lockedButtonBlocker = lock.Object();
    panel->passNotPurchasedContent = offer.Object();
}

void AddRoad(Ui window, const Ref<ScrollableForgePanel>& panel) {
    auto view = window.Panel("Road", Look::Inset).Fill(24, 28, 24, 166);
    view.Add<Mask>()->inset = 6;
    auto content = view.Box("Content").Size(1000, forgePointSize.y);
    auto road = view.Add<InfiniteScrollRect>();
    road->scroll = view.Add<ScrollView>();
    road->scroll->content = road->content = content;
    road->itemPrefab = MakeForgePoint();
    road->spacing = 0;
    road->startPadding = 60;
    panel->infiniteScrollRect = road;
    const auto back = [&](const char* icon, float side) {
        return window.IconButton(icon, Look::Primary)
            .Hang(side, 0.5f)
            .At(side > 0 ? -50 : 50, -70)
            .Size(120, 120)
            .OnClick(road, &InfiniteScrollRect::FocusToCurrent)
            .Hidden()
            .Object();
    };
    panel->behindButton = back("arrow_left", 0);
    panel->aheadButton = back("arrow_right", 1);
    road->blockerGO = window.Picture("ui/white").Fill().Colour(Color::Clear()).Hidden().Object();
}

void AddForge(Ui canvas) {
    auto screen = canvas.Box("Forge").Fill();
    auto panel = AddPanel<ScrollableForgePanel>(screen);
    AddShade(screen, panel);
    auto window = screen.Panel("Window", Look::Panel).Hang(0.5f, 0).Size(windowSize.x, windowSize.y);
    window->Get<UiRect>()->SetAnchors({0, 0}, {1, 0});
    window->Get<UiRect>()->SetSizeDelta({-100, windowSize.y});
    panel->windowRect = window->Get<UiRect>();
    panel->openCloseYPos = {20, -windowSize.y - 60};
    AddHeader(window, panel);
    AddRoad(window, panel);
    AddCross(window).OnClick(panel, &ScrollableForgePanel::ForceClose);
}

Ref<SceneObject> MakeBankLine() {
    auto line = SceneObject::CreateTemplate("Kept");
    line->Add<UiRect>()->SetSize({250, 230});
    auto wish = line->Add<LayoutElement>();
    wish->preferredWidth = 250;
    wish->preferredHeight = 230;
    auto item = line->Add<ForgePassRewardUIItem>();
    auto plate = Ui(line).Panel("Plate", Look::Legendary).Fill().Untouchable();
    item->rewardImage = plate.Picture("icons/coin").At(0, 28).Size(130, 130).Untouchable();
    item->rewardAmountField = plate.Text("", 46).Hang(0.5f, 0).At(0, 14).Size(230, 60).Shrink(20);
    item->coinsSprite = Sprite::Find("icons/coin");
    item->woodSprite = Sprite::Find("icons/wood");
    item->gemsSprite = Sprite::Find("icons/gem");
    item->cardsSprite = Sprite::Find("effects/card");
    return line;
}

void AddFullBank(Ui canvas) {
    auto screen = canvas.Box("ForgePassAlert").Fill();
    auto panel = AddPanel<ForgePassRewardsAlertPanel>(screen);
    AddShade(screen, panel);
    auto plate = screen.Panel("Plate", Look::Panel).Size(1300, 900);
    plate.Title(Words("forgePassAlert_title"));
    panel->contentOneField = plate.Text("", 42).Hang(0.5f, 1).At(0, -130).Size(1180, 110).Shrink(20);
    auto count = plate.Panel("Count", Look::Inset).Hang(0.5f, 1).At(0, -250).Size(420, 84).Untouchable();
    count.Picture("forge/pass").Hang(0, 0.5f).At(-30, 2).Size(130, 104).Untouchable();
    panel->sliderTextField = count.Text("", 50).Fill(80, 0, 10, 0);
    auto rewards = plate.Box("Rewards").At(0, -20).Size(1180, 240);
    auto row = rewards.Add<LineLayout>();
    row->spacing = 24;
    row->alignment = {0.5f, 0.5f};
    panel->rewardsHolder = rewards.Object();
    panel->rewardPrefab = MakeBankLine();
    panel->contentThreeField = plate.Text("", 40).Hang(0.5f, 0).At(0, 180).Size(1180, 110).Shrink(20);
    auto shop = plate.Button(Words("forgePass_activate"), Look::Price).Hang(0.5f, 0).At(0, 40).Size(460, 130);
    shop.OnClick(panel, &ForgePassRewardsAlertPanel::RedirectToShopForgePassSection);
    AddCross(plate).OnClick(panel, &ForgePassRewardsAlertPanel::ForceClose);
}

void AddFlights(Ui canvas) {
    auto sky = canvas.Box("ForgeFlights").Fill();
    auto panel = AddPanel<ForgeExpParticlePanel>(sky);
    panel->alwaysOpen = true;
    const auto burst = [&](int count) {
        auto flight = sky.Box("Exp").Size(10, 10).Add<UiParticles>();
        flight->sprite = Sprite::Find("forge/star_on");
        flight->count = count;
        flight->usesRealTime = true;
        return flight;
    };
    panel->singleExpPI = burst(1);
    panel->multipleExpPI = burst(5);
}

}  // namespace

void AddForgeScreens(Ui layer, Ui flights) {
    AddForge(layer);
    AddFullBank(layer);
    AddFlights(flights);
}
