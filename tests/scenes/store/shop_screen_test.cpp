// The shop as the player sees it: its pages, buying for gems and for money, and the ways that lead to it.
#include "core/localization/localization.h"
#include "engine/ui/label.h"
#include "engine/ui/reach.h"
#include "engine/ui/scroll_view.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/forge_bank.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/shell/top_bar_panel.h"
#include "home/shell/top_bar_panel_iap.h"
#include "home/store/iap/forge_pass_store_controller.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/offer_greying.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/prize_display_element.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/debugging_implementation.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"
#include "ui/kit/background.h"
#include "ui/loading_panel.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/purchase_info_panel.h"

using Quillon::Distribution::Localization;
using namespace Tessaro::Internal::IAP;

namespace {

class ShopScreen : public PlayerTest {
protected:
    explicit ShopScreen(Vec2 size = {1600, 800}) : PlayerTest(size) {}
    ~ShopScreen() override { Localization::ForceLanguage(""); }

    void Begin(int arena = 3) {
        game.emplace([arena](SaveController& save) { save.Save("CurrentArenaIndex", false, arena); });
        store = StoreController::Instance();
        purse = CurrencyController::Instance();
        panels = PanelController::Instance();
        // The menu begins with an offer of its own.
        for (const auto& popUp : SceneObject::FindAll<PopUp>()) popUp->Close();
        RunningGame::PlayFor(0.5);
    }
    void OpenFromMenu() {
        RunningGame::Press(panels->GetPanel<MenuPanel>()->shopButton);
        RunningGame::PlayFor(0.6);
    }
    Ref<UIItem> TileOf(const std::string& item) const {
        for (const Category& category : store->categories)
            for (const auto& tile : category.items)
                if (tile->itemDataSO->name == item) return tile;
        return nullptr;
    }
    // Each page from its beginning, or all of it.
    void LookThrough(const std::string& name, bool isWhole) {
        for (int section = 0; section < 4; ++section) {
            store->OpenSectionFromNavbar(section);
            RunningGame::PlayFor(0.2);
            auto view = store->GetScrollView(ShopSectionType(section));
            for (const auto& label : view->Object()->GetAllInChildren<Label>()) {
                const Vec2 room = label->Get<UiRect>()->Size(), needed = label->Layout().size;
                EXPECT_TRUE(needed.x <= room.x + 1 && needed.y <= room.y * 1.3f) << name << ": " << label->Text();
            }
            KeepShot("shop_" + name + "_" + std::to_string(section));
            if (!isWhole || view->content->Size().x <= view->Get<UiRect>()->Size().x) continue;
            view->SetNormalizedPosition({1, 1});
            RunningGame::PlayFor(0.1);
            KeepShot("shop_" + name + "_" + std::to_string(section) + "_end");
        }
    }

    std::optional<GameScene> game;
    Ref<StoreController> store;
    Ref<CurrencyController> purse;
    Ref<PanelController> panels;
};

TEST_F(ShopScreen, OpensFromTheMenuAndLeadsHome) {
    Begin();
    OpenFromMenu();
    ASSERT_TRUE(store->shopOpened);
    EXPECT_FALSE(panels->GetPanel<MenuPanel>()->isOpen);
    const auto bar = panels->GetPanel<TopBarPanelIAP>();
    EXPECT_TRUE(bar->isOpen);
    LookThrough("en", true);
    bar->ToggleForgeExp(true);
    bar->UpdateForgeExp(1233);
    EXPECT_EQ(bar->setup->forgeExpText->Text(), "1233");
    bar->IncreaseForgeExpVisualByOne();
    EXPECT_EQ(bar->setup->forgeExpText->Text(), "1,234");
    KeepShot("shop_forge_experience");
    RunningGame::Press(panels->GetPanel<TopBarPanel>()->homeButton);
    RunningGame::PlayFor(0.6);
    EXPECT_FALSE(store->shopOpened);
    EXPECT_TRUE(panels->GetPanel<MenuPanel>()->isOpen);
    KeepShot("shop_closed");
}

TEST_F(ShopScreen, HasRoomForLongWords) {
    for (const char* language : {"DE", "RU"}) {
        Localization::ForceLanguage(language);
        Begin();
        OpenFromMenu();
        LookThrough(language, false);
        game.reset();
    }
}

TEST_F(ShopScreen, KeepsAShortPageInTheMiddle) {
    Begin();
    OpenFromMenu();
    store->OpenSectionFromNavbar(int(ShopSectionType::Market));
    const auto page = store->GetScrollView(ShopSectionType::Market);
    for (const Vec2 shape : {Vec2{2400, 800}, {1800, 800}}) {
        Canvas::SetScreenSize(shape);
        RunningGame::PlayFor(0.1);
        const auto window = page->Get<UiRect>()->WorldCorners(),
                   chests = page->content->Object()->Child(0)->Get<UiRect>()->WorldCorners();
        EXPECT_NEAR(chests[0].x - window[0].x, window[2].x - chests[2].x, 20) << shape.x;
    }
}

// The whole height of every tile is in view, whatever the screen.
class ShopOnScreens : public ShopScreen, public testing::WithParamInterface<ScreenSize> {
protected:
    ShopOnScreens() : ShopScreen(GetParam()) {}
};
TEST_P(ShopOnScreens, ShowsWholeTiles) {
    Begin();
    OpenFromMenu();
    KeepShot("shop_" + std::to_string(int(GetParam().x)));
    const float barEdge = panels->GetPanel<TopBarPanelIAP>()->Get<UiRect>()->WorldCorners()[0].y;
    for (const ShopPart& part : store->shopParts) {
        auto corners = part.rt->Get<UiRect>()->WorldCorners();
        EXPECT_GE(corners[0].y, 0);
        EXPECT_LE(corners[2].y, barEdge);
    }
}
INSTANTIATE_TEST_SUITE_P(All, ShopOnScreens, testing::Values(ScreenSize(1200, 900), ScreenSize(1680, 720)));

TEST_F(ShopScreen, CoinsForGemsFlyToTheirCounter) {
    Begin();
    purse->ChangeAmount(CurrencyType::Gems, 600, PlacementType::None);
    OpenFromMenu();
    const int coins = purse->GetAmount(CurrencyType::Coin), gems = purse->GetAmount(CurrencyType::Gems);
    ScrollToElement::Instance()->ScrollToCoins();
    RunningGame::PlayFor(2);
    for (int click = 0; click < 2; ++click)
        RunningGame::Press(TileOf("coins_1")->purchaseButton, 0.05);  // out of habit
    const int price = std::static_pointer_cast<HardCurrencyItemDataSO>(ItemDataSO::Find("coins_1"))->price;
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), gems - price);
    const int more = purse->GetAmount(CurrencyType::Coin);
    EXPECT_GT(more, coins);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), coins);
    RunningGame::PlayFor(0.5);
    KeepShot("shop_coins_fly");
    RunningGame::PlayFor(2);
    EXPECT_EQ(purse->GetShownAmount(CurrencyType::Coin), more);
    KeepShot("shop_coins_counted");
}

TEST_F(ShopScreen, WhoLacksGemsIsLedToThem) {
    Begin();
    purse->ChangeAmount(CurrencyType::Gems, -purse->GetAmount(CurrencyType::Gems), PlacementType::None);
    OpenFromMenu();
    auto scroller = ScrollToElement::Instance();
    scroller->ScrollToWood();
    RunningGame::PlayFor(2);
    auto page = store->GetScrollView(ShopSectionType::Currnecy)->content;
    const float atWood = page->AnchoredPosition().x;
    EXPECT_LT(atWood, -1000);
    RunningGame::Press(TileOf("wood_1")->purchaseButton);
    RunningGame::PlayFor(2);
    EXPECT_GT(page->AnchoredPosition().x, atWood + 1000);
    EXPECT_EQ(purse->GetAmount(CurrencyType::Gems), 0);

    // A finger stops the page where it is.
    scroller->ScrollToWood();
    RunningGame::PlayFor(0.15);
    Input::TellTouch(0, Touch::Phase::Began, {1200, 20});
    RunningGame::PlayFor(0.1);
    const float held = page->AnchoredPosition().x;
    RunningGame::PlayFor(0.5);
    EXPECT_EQ(page->AnchoredPosition().x, held);
    EXPECT_GT(held, atWood + 100);
    Input::TellTouch(0, Touch::Phase::Ended, {1200, 20});
}

TEST_F(ShopScreen, GreatOffersLoseTheirColoursOnceOwned) {
    Begin();
    auto payments = SceneObject::Create("Payments");
    Mistvale::IAP::IAP::Use(payments->Add<Mistvale::IAP::Impl::DebuggingImplementation>());
    ScrollToElement::Instance()->ScrollToSpecialOffer();
    RunningGame::PlayFor(1);
    auto tile = TileOf("special_offer");
    const int pieces = CardController::Instance()->GetUnitsCardsData()[0]->unusedPieces;
    auto game = GameController::Instance();
    game->GetLoadingPanel()->ShowLoading();
    RunningGame::PlayFor(0.6);
    KeepShot("shop_waits_for_payment");
    RunningGame::Press(panels->GetPanel<TopBarPanel>()->homeButton);
    EXPECT_TRUE(store->shopOpened);
    game->GetLoadingPanel()->HideLoading();
    RunningGame::Press(tile->purchaseButton);
    RunningGame::PlayFor(0.1);
    EXPECT_TRUE(game->purchaseInfoPanel->Object()->IsActive());
    KeepShot("shop_paid");
    RunningGame::PlayFor(1);
    EXPECT_FALSE(game->purchaseInfoPanel->Object()->IsActive());
    KeepShot("shop_offer_bought");
    EXPECT_TRUE(store->DidPurchaseItem("ravelok.special.offer"));
    EXPECT_EQ(CardController::Instance()->GetUnitsCardsData()[0]->unusedPieces, pieces + 100);
    EXPECT_FALSE(tile->purchaseButton->Object()->IsActive());
    RunningGame::PlayFor(2);
    KeepShot("shop_offer_cards");
}

TEST_F(ShopScreen, NobodyPaysForAUnitThatTheyHave) {
    Begin();
    auto card = CardController::Instance()->GetUnitCardData(std::string("Pyro"));
    auto button = TileOf("unit_Pyro")->purchaseButton;
    for (bool isUnlocked : {false, true}) {
        card->isUnlocked = isUnlocked;
        store->UpdateUIItems();
        EXPECT_EQ(button->IsInteractable(), !isUnlocked);
    }
}

// Late arenas bring most of them for nothing.
TEST_F(ShopScreen, UltimateUnitsCostNoMoreTogetherThanTheMissingOnes) {
    Begin();
    OpenFromMenu();
    store->OpenSectionFromNavbar(int(ShopSectionType::Units));
    const auto price = TileOf("ultimate_units")->purchaseButton->Object();
    const auto offers = PopUpController::Instance();
    const std::pair<const char*, bool> wonOneByOne[]{
        {"LaserMan", true}, {"InsectMaster", false}, {"PoisonIvy", false}, {"Pyro", false}};
    for (const auto& [unit, isPackForSale] : wonOneByOne) {
        CardController::Instance()->GetUnitCardData(std::string(unit))->isUnlocked = true;
        store->UpdateUIItems();
        RunningGame::PlayFor(0.1);
        EXPECT_EQ(IsInReach(*price), isPackForSale) << unit;
        offers->ForceRealShowPopupOnce(PopUpController::UltimatePackId);
        EXPECT_EQ(offers->IsPopUpOpen(), isPackForSale) << unit;
        offers->HideAll();
        RunningGame::PlayFor(0.5);
    }
    // Whoever has paid before gets all that it holds.
    store->OnPurchaseSuccess(PopUpController::UltimatePackId);
    EXPECT_EQ(CardController::Instance()->GetUnitCardData(std::string("Pyro"))->unusedPieces, 100);
}

TEST(OfferGreying, LeavesTheWordsOfAColouredText) {
    EXPECT_EQ(OfferGreying::StripColorTags("Get <color=#FFC93C>4 units</color> <b>now</b>"), "Get 4 units <b>now</b>");
    EXPECT_EQ(OfferGreying::StripColorTags("<color=#FFC93C 4 units"), "<color=#FFC93C 4 units") << "a slip";
}

TEST_F(ShopScreen, ShowsAUnitAtWorkBeforeItIsPaidFor) {
    Begin();
    OpenFromMenu();
    store->OpenSectionFromNavbar(int(ShopSectionType::Units));
    RunningGame::PlayFor(1);
    const auto watch = TileOf("unit_Pyro")->Object()->Child("play");
    RunningGame::Press(watch);
    RunningGame::PlayFor(1.5);
    KeepShot("shop_unit_preview");
    EXPECT_TRUE(PanelController::IsOpen<UnitPreviewPanel>());
    EXPECT_FALSE(IsInReach(*watch)) << "the shop lies behind it";
}

TEST_F(ShopScreen, IsLockedInTheFirstArena) {
    Begin(0);
    KeepShot("shop_locked_menu");
    OpenFromMenu();
    EXPECT_FALSE(store->shopOpened);
    KeepShot("shop_locked");
    auto message = store->shopLockedTextPopUpParent->GetInChildren<Label>();
    ASSERT_TRUE(message);
    EXPECT_EQ(message->Text(), "Reach Arena 2 to unlock");
}

// In the shop, in an offer of its own, and when the forge has no room for more.
TEST_F(ShopScreen, TheForgePassPromisesTheSameEverywhere) {
    Begin();
    ForgeController::Instance()->AddPastPassReward(ForgeRewardType::Wood, 40, {}, 0);
    ForgeController::Instance()->AddPastPassReward(ForgeRewardType::Chest, 1, Chests::ChestType::Gold, 2);
    const auto promises = [](const Ref<SceneObject>& row) {
        std::string all;
        for (const auto& prize : row->Children()) {
            if (!prize->IsActive()) continue;
            for (const auto& picture : prize->GetAllInChildren<ImageView>(SceneObject::Inactive::Included))
                if (auto sprite = picture->GetSprite(); sprite && !sprite->name.ends_with("glow")) all += sprite->name;
            all += ": " + prize->GetInChildren<Label>(SceneObject::Inactive::Included)->Text() + "\n";
        }
        return all;
    };
    ScrollToElement::Instance()->ScrollToForgePass();
    const auto shown = ForgePassStoreController::Instance()->forgePassStorePanelTemporary->cardsDisplay;
    const std::string inShop = promises(shown->Object()->Parent());
    const auto offers = IAP_OffersController::Instance();
    offers->PopulateForgePassCardsInPopUp(true);
    EXPECT_EQ(promises(offers->forgePassTemporaryPopUpCardsParent), inShop);
    panels->OpenSinglePanel<ForgePassRewardsAlertPanel>();
    EXPECT_EQ(promises(panels->GetPanel<ForgePassRewardsAlertPanel>()->rewardsHolder), inShop);
}

TEST_F(ShopScreen, TheForgePassPaysOutWhatWasMissed) {
    Begin();
    auto forge = ForgeController::Instance();
    forge->AddPastPassReward(ForgeRewardType::Coin, 300, {}, 0);
    forge->AddPastPassReward(ForgeRewardType::Wood, 40, {}, 0);
    forge->AddPastPassReward(ForgeRewardType::Chest, 1, Chests::ChestType::Gold, 2);
    ScrollToElement::Instance()->ScrollToForgePass();
    RunningGame::PlayFor(1.5);
    KeepShot("shop_forge_pass");
    const ForgeBank bank = ForgeBank::Count();
    EXPECT_GT(bank.coins, 300);  // and those of the chest
    EXPECT_GT(bank.cards, 0);

    // Also when it was paid in an earlier run, and nobody has looked at it in this one.
    const int coins = purse->GetAmount(CurrencyType::Coin), wood = purse->GetAmount(CurrencyType::Wood);
    auto panel = ForgePassStoreController::Instance()->forgePassStorePanelTemporary;
    forge->AddPastPassReward(ForgeRewardType::Coin, 100, {}, 0);
    store->OnPurchaseSuccess("ravelok.pass.forge.temporary");
    EXPECT_EQ(purse->GetAmount(CurrencyType::Coin), coins + bank.coins + 100);
    EXPECT_EQ(purse->GetAmount(CurrencyType::Wood), wood + 40);
    RunningGame::PlayFor(0.2);
    EXPECT_FALSE(panel->purchaseButton->IsInteractable());
    EXPECT_EQ(panel->countDownText->Text(), "13d 23h 59m");
    EXPECT_TRUE(ForgeBank::Count().IsEmpty());
    KeepShot("shop_forge_pass_runs");
}

TEST_F(ShopScreen, TheTimeWithoutVideosEnds) {
    Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 5, 18});
    Begin();
    auto videos = NoRV_StoreController::Instance();
    ScrollToElement::Instance()->ScrollToNoRvs();
    EXPECT_FALSE(store->NoRVOwned());
    videos->OnNoRVPurchased();
    RunningGame::PlayFor(1.5);
    KeepShot("shop_no_videos");
    EXPECT_TRUE(store->NoRVOwned());
    EXPECT_NEAR(videos->GetTimeLeft().TotalDays(), 7, 0.01);
    videos->OnNoRVPurchased();  // by a code, while it lasts
    EXPECT_NEAR(videos->GetTimeLeft().TotalDays(), 14, 0.01);
    Mistvale::NetworkDateTime::UpdateNetworkDateTime({2026, 3, 19, 19});
    RunningGame::PlayFor(1.2);
    EXPECT_FALSE(store->NoRVOwned());
    EXPECT_TRUE(videos->noRVStorePanelTemporary->purchaseButton->IsInteractable());
}

TEST_F(ShopScreen, EveryArenaBringsAPackOfResources) {
    Begin(2);
    auto packs = ResourcesPack_StoreController::Instance();
    auto button = packs->resourcesPack_StorePanel->purchaseButton;
    ScrollToElement::Instance()->ScrollToResources();
    EXPECT_TRUE(button->IsInteractable());
    auto plate = button->Object()->Parent()->Get<Tessaro::Background>();
    const Tessaro::BackgroundLook colourful = plate->Wish();
    packs->OnResourcesPackBought();
    store->CloseShop(false);
    store->OpenShop();
    EXPECT_FALSE(button->IsInteractable());
    ScrollToElement::Instance()->ScrollToResources();
    RunningGame::PlayFor(1.5);
    KeepShot("shop_resources_bought");
    EXPECT_FALSE(plate->Wish() == colourful);
    ArenaProgressionController::Instance()->currentArenaIndex = 3;
    store->CloseShop(false);
    store->OpenShop();
    EXPECT_TRUE(button->IsInteractable());
    EXPECT_TRUE(plate->Wish() == colourful);
    ScrollToElement::Instance()->ScrollToResources();
    RunningGame::PlayFor(1.5);
    KeepShot("shop_resources_again");
}

}  // namespace
