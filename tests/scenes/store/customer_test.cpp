// Somebody who taps on all that the shop and the offers sell, thinks twice, taps twice, pays, and looks what has come.
#include "engine/data/assets.h"
#include "engine/net/web.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/progression/menu_panel.h"
#include "home/result/card_rewards_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/shell/settings_panel.h"
#include "home/store/iap/iap_ui_items.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/offer_pop_up.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/payments/test_payment.h"
#include "tests/scenes/started_game.h"
#include "tests/scenes/way_back.h"
#include "ui/button.h"
#include "ui/panel_controller.h"

using Mistvale::IAP::TestPayment;
using namespace Tessaro::Internal::IAP;

namespace {

class Customer : public StartScreen {
protected:
    Customer() { RunningGame::step = 0.05; }
    ~Customer() override { RunningGame::step = usualStep; }
    void SetUp() override {
        ASSERT_TRUE(ComeFar());
        ASSERT_TRUE(PlayToMenu());
        CurrencyController::Instance()->ChangeAmount(CurrencyType::Gems, 9000, PlacementType::None);
        ForgeController::Instance()->AddPastPassReward(ForgeRewardType::Coin, 300, {}, 0);
        GoBackTo(MenuPanel::Instance->shopButton);
    }
    void TearDown() override { Web::Finish(1); }

    // All that a purchase can bring.
    struct Belongings {
        std::array<int, 4> purse{};
        int pieces = 0, units = 0;
        bool hasPass = false, hasNoVideos = false;

        static Belongings Now() {
            Belongings now;
            for (size_t i = 0; i < now.purse.size(); ++i)
                now.purse[i] = CurrencyController::Instance()->GetAmount(CurrencyType(i));
            for (const auto& card : CardController::Instance()->GetUnitsCardsData()) {
                now.pieces += card->totalPieces;
                now.units += card->isUnlocked;
            }
            now.hasPass = ForgePassController::Instance()->IsForgePassActive();
            now.hasNoVideos = StoreController::Instance()->NoRVOwned();
            return now;
        }
        bool operator==(const Belongings&) const = default;
    };

    static Ref<TestPayment> Payment() { return SceneObject::Find<TestPayment>(); }
    static void Press(const auto& element, int times = 1) {
        for (int i = 0; i < times; ++i) RunningGame::Press(element, 0.05);
    }
    static void OpenPayment(const Ref<UIItem>& tile, int taps) {
        Press(tile->purchaseButton, taps);
        ASSERT_TRUE(PlayUntil([] { return bool(Payment()); })) << tile->itemDataSO->name;
        Settle();
    }
    static void Answer(const auto& button) {
        Press(button);
        ASSERT_TRUE(PlayUntil([] { return !Payment(); }));
    }

    // Nothing is taken and nothing given.
    static void HaveSecondThoughts(const Ref<UIItem>& tile) {
        const Belongings before = Belongings::Now();
        OpenPayment(tile, 1);
        Answer(WayOut::Nearest());
        Settle();
        EXPECT_TRUE(Belongings::Now() == before) << tile->itemDataSO->name;
        EXPECT_TRUE(IsInReach(*tile->purchaseButton->Object())) << tile->itemDataSO->name;
    }
    void Buy(const Ref<UIItem>& tile) {
        if (!dynamic_cast<IAPUIItem*>(&*tile)) return Press(tile->purchaseButton);
        const int orders = service.Count("POST", "/prepay");
        OpenPayment(tile, 2);
        Answer(Payment()->buttons->Child(1));
        EXPECT_EQ(service.Count("POST", "/prepay"), orders + 1) << tile->itemDataSO->name << " was paid twice";
    }
    void ExpectSale(const Ref<UIItem>& tile, const Ref<SceneObject>& place) {
        const std::string& item = tile->itemDataSO->name;
        ASSERT_TRUE(IsInReach(*tile->purchaseButton->Object())) << item;
        if (dynamic_cast<IAPUIItem*>(&*tile)) HaveSecondThoughts(tile);
        const Belongings before = Belongings::Now();
        Buy(tile);
        EXPECT_TRUE(PlayUntil([&] { return Belongings::Now() != before; })) << item;
        RunningGame::PlayFor(1);
        KeepShot("bought_" + item);
        ASSERT_TRUE(GoBackTo(place)) << item << " leaves no way back";
    }

    static inline const double usualStep = RunningGame::step;
};

TEST_F(Customer, GetsAllThatTheShopSells) {
    Press(MenuPanel::Instance->shopButton);
    Settle();
    auto store = StoreController::Instance();
    ASSERT_TRUE(store->shopOpened);
    int sold = 0;
    for (const ShopSection& section : store->sections) {
        Press(section.navigationButtonHolder);
        for (const auto& tile : section.scrollView->Object()->GetAllInChildren<UIItem>()) {
            if (dynamic_cast<RVUIItem*>(&*tile)) continue;  // a film is another story
            Press(section.navigationButtonHolder);
            for (int step = 0; step <= 10 && !IsInReach(*tile->purchaseButton->Object()); ++step) {
                section.scrollView->SetNormalizedPosition({float(step) / 10, 1});
                RunningGame::PlayFor(0.1);
            }
            if (!tile->purchaseButton->IsInteractable()) continue;  // it came in a larger pack
            ExpectSale(tile, section.navigationButtonHolder);
            if (HasFatalFailure()) return;
            ++sold;
        }
    }
    EXPECT_EQ(sold, 30);
}

TEST_F(Customer, GetsAllThatTheOffersSell) {
    auto offers = PopUpController::Instance();
    for (const auto& offer : offers->offers) {
        offers->ForceRealShowPopupOnce(offer.id);
        Settle();
        if (!offer.popUp->isOpen) continue;  // an earlier one has brought it
        ExpectSale(offer.popUp->Get<OfferPopUp>()->tile, MenuPanel::Instance->shopButton);
        if (HasFatalFailure()) return;
    }
}

// The game ended between the payment and the goods.
TEST_F(Customer, CollectsWhateverWasPaidAndNeverCame) {
    std::vector<Mistvale::IAP::Order> orders;
    for (const auto& product : Assets<IapProductConfig>::Load("config/products")->ProductInfos) {
        const std::string& id = product.ProductId;
        if (id == "ravelok.ceshi") continue;                                       // sold to developers
        if (id == "ravelok.pass.forge" || id == "ravelok.ads.no_video") continue;  // others get them for some days
        orders.emplace_back().productId = id;
    }
    ASSERT_GE(orders.size(), 25u);
    GameController::Instance()->OnRestorePurchaseClick();
    ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<MinigameFixProductPanel>()); }));
    auto panel = SceneObject::Find<MinigameFixProductPanel>();
    panel->Init(orders);
    for (size_t i = 0; i < orders.size(); ++i) {
        const auto rows = panel->Object()->GetAllInChildren<MinigameFixProductInfo>();
        ASSERT_EQ(rows.size(), orders.size() - i);
        const Belongings before = Belongings::Now();
        rows.front()->FixProduct();
        EXPECT_FALSE(Belongings::Now() == before) << rows.front()->productName->Text();
    }
    EXPECT_TRUE(GoBackTo(MenuPanel::Instance->shopButton));
}

// They can't be seen behind the settings, from where one collects them.
TEST_F(Customer, SeesCollectedCardsInTheMenu) {
    auto panels = PanelController::Instance();
    panels->OpenSinglePanel<SettingsPanel>();
    StoreController::Instance()->OnPurchaseSuccess("ravelok.special.offer");
    Settle();
    EXPECT_FALSE(PanelController::IsOpen<CardRewardsPanel>());
    panels->CloseSinglePanel<SettingsPanel>();
    EXPECT_TRUE(PlayUntil([] { return PanelController::IsOpen<CardRewardsPanel>(); }));
    Settle();
    KeepShot("collected_cards");
    EXPECT_TRUE(GoBackTo(MenuPanel::Instance->shopButton));
}

TEST_F(Customer, SeesWhatEachLostPurchaseHasBrought) {
    auto panels = PanelController::Instance();
    panels->OpenSinglePanel<SettingsPanel>();
    for (const char* unit : {"pyro", "pirate"})
        StoreController::Instance()->OnPurchaseSuccess(std::string("ravelok.unit.") + unit);
    panels->CloseSinglePanel<SettingsPanel>();
    const auto shown = CardRewardsPanel::Instance;
    for (const char* unit : {"Pyro", "Pirate"}) {
        ASSERT_TRUE(PlayUntil([=] { return shown->isOpen; })) << unit;
        Settle();
        EXPECT_EQ(shown->cardHolder->GetInChildren<MenuUnitItem>()->cachedData->cardID, unit);
        shown->ClosePanel();
    }
}

}  // namespace
