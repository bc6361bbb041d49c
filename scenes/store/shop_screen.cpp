#include "scenes/store/shop_screen.h"

#include <algorithm>

#include "engine/draw/gpu.h"
#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/menu_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/iap/shop_curtain.h"
#include "scenes/kit/currency_icon.h"
#include "scenes/kit/find.h"
#include "scenes/kit/zoomed_room.h"
#include "scenes/menu/layers.h"
#include "scenes/progression/pieces.h"
#include "scenes/store/shop_pieces.h"
#include "ui/kit/background_style.h"
#include "ui/kit/fill.h"
#include "ui/loading_panel.h"
#include "ui/motion/text_popup.h"
#include "ui/panel_controller.h"
#include "ui/purchase_info_panel.h"

using namespace ShopPieces;

namespace {

constexpr float awningHeight = 152, tabWidth = 232, boardWidth = tabWidth + 48;

// A wall with crowns and gems, and the awning in front of it. They drift by where that doesn't draw the whole shop
// anew.
void AddWall(Ui screen) {
    auto sheet = screen.Box("Wall").Fill().Add<Tessaro::Fill>();
    sheet->SetSprite(Sprite::Find("shop/pattern"));
    sheet->Change([](Tessaro::FillLook& l) {
        l.enableGradient = true;
        l.gradientFrom = Color::Hex(0x24306B);
        l.gradientTo = Color::Hex(0x4A62B8);
        l.patternColor = Color::White().WithAlpha(0.05f);
        l.enableScrollX = l.enableScrollY = !Gpu::IsSoftware();
        l.scrollSpeed = 0.03f;
    });
    // The board that the tabs hang on. The pages vanish behind its edge.
    const auto board = [&](float width, Color colour) {
        auto part = screen.Picture("ui/white").Colour(colour).Untouchable();
        part->Get<UiRect>()->SetAnchors({0, 0}, {0, 1});
        part->Get<UiRect>()->SetOffsets({0, 0}, {width, 0});
    };
    board(boardWidth, Palette::Ink);
    board(boardWidth - 7, Color::Hex(0x2C3A7C));
    auto awning = screen.Picture("shop/awning").Hang(0.5f, 1).Untouchable();
    awning->SetMode(ImageView::Mode::Tiled);
    awning->SetPixelSize(awningHeight / awning->GetSprite()->pixels.y);
    awning->Get<UiRect>()->SetAnchors({0, 1}, {1, 1});
    awning->Get<UiRect>()->SetOffsets({0, -awningHeight}, {0, 0});
    auto sign = screen.Panel("Sign", Look::Special).Hang(0, 1).At(24, -14).Size(380, 112).Untouchable();
    sign.Picture("quests/stall").Hang(0, 0.5f).At(14, 4).Size(100, 100).Untouchable();
    sign.Text(Words("menu_shop"), 60).Fill(120, 14, 24, 4).Shrink(20);
}

Ui AddPage(Ui screen, ShopSection& section) {
    auto window = screen.Box("Page").Fill(boardWidth, 0, 0, awningHeight);
    window.Add<Mask>();
    auto view = AddZoomedRoom(window).Row();
    view->content->Get<LineLayout>()->margins = {30, 50, 0, 0};
    section.scrollView = view;
    section.parentScrollView = window.Object();
    return Ui(view->content->Object());
}

// A page that leaves room stands in the middle of it, whatever shape the window takes and whatever is for sale.
void CentreIfShort(const ScrollView& page, StoreController& store) {
    const auto row = page.content->Get<LineLayout>();
    const auto window = page.Get<UiRect>();
    const auto centre = [row, window, margin = row->margins.left] {
        row->margins.left = margin;
        row->margins.left += std::max(0.f, window->Size().x - row->WishedRoom().preferred.x) / 2;
        row->LayOutSoon();
    };
    window->onResized.Add(row, centre);
    store.onBelongingsChanged.Add(row, centre);
}

void AddTab(Ui column, const Ref<StoreController>& store, ShopSection& section, const char* picture,
            const char* words) {
    auto tab = column.Panel(words, Look::TabOff).Size(tabWidth, 200);
    tab.Picture(picture).Hang(0.5f, 1).At(0, -10).Size(122, 122).Untouchable();
    tab.Text(Words(words), 38).Hang(0.5f, 0).At(0, 16).Size(tabWidth - 44, 52).Shrink(20);
    Made<Button> button(tab.Add<Tessaro::Button>());
    const int index = int(section.sectionType);
    button->onClick.Add(store, [store, index] { store->OpenSectionFromNavbar(index); });
    if (section.sectionType == ShopSectionType::Currnecy) {
        // Something is for free here.
        store->storeNotificationDots.push_back(tab.Mark().At(12, 12).Hidden().Object());
    }
    section.navigationButtonHolder = tab.Object();
    section.activeBackgroundStyle = &Tessaro::BackgroundStyle::Find("tabOn");
    section.notActiveBackgroundStyle = &Tessaro::BackgroundStyle::Find("tabOff");
}

void AddPages(Ui screen, const Ref<StoreController>& store, const Ref<SceneObject>& controllers) {
    auto column = screen.Box("Tabs").Hang(0, 0.5f).At(24, -awningHeight / 2).Size(tabWidth, 4 * 200 + 3 * 16);
    auto line = column.Add<LineLayout>();
    line->direction = LineLayout::Direction::Column;
    line->spacing = 16;
    struct Tab {
        ShopSectionType type;
        const char *picture, *words;
    };
    using enum ShopSectionType;
    for (const Tab& tab :
         {Tab{Currnecy, "icons/gem", "shop_tab_currencies"}, Tab{Offers, "icons/gift", "shop_tab_offers"},
          Tab{Market, "icons/chest", "shop_tab_market"}, Tab{Units, "quests/helmet", "shop_tab_units"}}) {
        ShopSection section{.sectionType = tab.type};
        AddTab(column, store, section, tab.picture, tab.words);
        Page page(store, tab.type, AddPage(screen, section));
        store->sections.push_back(section);
        if (tab.type == Offers) AddOffers(page, controllers);
        if (tab.type == Units) AddUnitPacks(page, controllers);
        if (tab.type == Market) store->marketNavButton = section.navigationButtonHolder;
        AddShelves(page, tab.type);
        CentreIfShort(*section.scrollView, *store);
    }
}

// What is bought flies to its counter: in the shop to the shop's bar, elsewhere to the menu's.
void AddBursts(Ui sky, StoreController& store, const Ref<PanelController>& panels) {
    using enum CurrencyType;
    const auto burst = [&](CurrencyType type, const Ref<UICurrencySetup>& bar) {
        auto flight = ProgressionPieces::AddFlight(sky, IconOf(type), 14);
        flight->usesRealTime = true;
        flight->target = bar->GetCurrencyIconRect(type);
        return flight;
    };
    const auto bursts = [&](const Ref<UICurrencySetup>& bar) {
        return StoreController::Bursts{burst(Coin, bar), burst(Gems, bar), burst(Wood, bar), burst(WildCard, bar)};
    };
    constexpr auto all = SceneObject::Inactive::Included;
    store.inShop = bursts(panels->canvas->GetInChildren<TopBarPanelIAP>(all)->setup);
    auto menuBar = panels->canvas->GetInChildren<TopBarPanel>(all);
    store.inPopUps = bursts(menuBar->Object()->GetInChildren<UICurrencySetup>(all));
}

// In the first arena the menu's button only tells when the shop will open.
void AddLock(const Ref<SceneObject>& shopButton, const Ref<StoreController>& store) {
    Ui button(shopButton);
    auto lock = button.Picture("ui/white").Fill().Colour(Color::Clear());
    lock.Picture("icons/lock").At(0, 14).Size(84, 84).Untouchable();
    Made<Button>(lock.Add<Button>()).OnClick(store, &StoreController::ShowShopLockedPopUp);
    store->shopLockedButtonOverlay = lock.Hidden().Object();
    store->shopLockedTextPopUpParent = button.Box("Message").At(-130, -140).Size(10, 10).Object();

    auto message = SceneObject::CreateTemplate("Locked");
    message->Add<UiRect>()->SetSize({560, 96});
    auto popup = message->Add<TextPopup>();
    popup->popupCanvasGroup = message->Add<CanvasGroup>();
    popup->fadeDuration = 0.25f;
    popup->messageText =
        Ui(message).Panel("Plate", Look::Inset).Fill().Untouchable().Text("", 40).Fill(24, 4, 24, 6).Shrink(20);
    store->textPopUpPrefab = message;
}

}  // namespace

void AddShop(Ref<SceneObject> controllers) {
    auto panels = Find<PanelController>(controllers);
    auto store = Find<StoreController>(controllers);
    const auto layer = On(controllers, MenuLayer::Shop);
    auto screen = layer.Box("Shop").Fill();
    auto panel = screen.Add<UIPanel::Panel>();
    panel->alwaysOpen = true;  // it follows the curtain, not the menu
    panel->canvasGroup = screen.Add<CanvasGroup>();
    panel->canvasGroup->opacity = 0;
    AddWall(screen);
    AddPages(screen, store, controllers);
    screen.Hidden();

    auto curtain = layer.Box("ShopIsOpen").Hidden();
    curtain.Add<ShopCurtain>()->screen = panel;
    store->holder = curtain.Object();

    auto blocker = layer.Picture("ui/white").Fill().Colour(Color::Clear());
    store->blocker = blocker.Hidden().Object();

    AddBursts(On(controllers, MenuLayer::Flights), *store, panels);
    AddLock(panels->canvas->GetInChildren<MenuPanel>(SceneObject::Inactive::Included)->shopButton, store);
}
