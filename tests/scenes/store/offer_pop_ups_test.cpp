// The offers over the menu, as players see them.
#include "core/localization/localization.h"
#include "home/progression/menu_panel.h"
#include "home/retention/forge/forge_data.h"
#include "home/store/iap/special_unit_ui_item.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/offer_pop_up.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/offers/starter_pack_popup.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/debugging_implementation.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"

using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::SpecialUnitUIItem;
using Tessaro::Internal::IAP::StoreController;

namespace {

class OfferPopUps : public PlayerTest {
protected:
    explicit OfferPopUps(Vec2 size = {1600, 800}) : PlayerTest(size) {}
    ~OfferPopUps() override { Localization::ForceLanguage(""); }

    void Begin(const std::string& language = "") {
        game.reset();
        Localization::ForceLanguage(language);
        game.emplace([&](SaveController& save) {
            save.Save("CurrentArenaIndex", false, 3);
            save.Save("Progress", false, ForgeData{60, 0});
            save.Save("DateLossOfferShown", false, Mistvale::NetworkDateTime::Now() - TimeSpan::FromHours(2));
        });
        Mistvale::IAP::IAP::Use(SceneObject::Create("Payments")->Add<Mistvale::IAP::Impl::DebuggingImplementation>());
        offers = PopUpController::Instance();
        RunningGame::PlayFor(1);
        CloseAll();
    }
    void CloseAll() {
        for (const auto& offer : offers->offers) offer.popUp->Close();
        RunningGame::PlayFor(0.4);
    }
    Ref<OfferPopUp> WindowOf(const std::string& id) {
        for (const auto& offer : offers->offers)
            if (offer.id == id) return offer.popUp->Get<OfferPopUp>();
        return nullptr;
    }
    void ShowAll(const std::string& name) {
        for (const auto& offer : offers->offers) {
            offers->ForceRealShowPopupOnce(offer.id);
            RunningGame::PlayFor(0.6);
            EXPECT_TRUE(offer.popUp->isOpen) << offer.id;
            KeepShot("offer_" + offer.id.substr(8) + name);
        }
        CloseAll();
    }

    std::optional<GameScene> game;
    Ref<PopUpController> offers;
};

class OfferPopUpsOnATablet : public OfferPopUps {
protected:
    OfferPopUpsOnATablet() : OfferPopUps({1200, 900}) {}
};

TEST_F(OfferPopUps, HaveRoomForTheirWords) {
    Begin();
    EXPECT_EQ(offers->offers.size(), 8u);
    ShowAll("");
    for (const char* language : {"DE", "RU"}) {
        Begin(language);
        ShowAll("_" + std::string(language));
    }
}
TEST_F(OfferPopUpsOnATablet, FitOnTheScreen) {
    Begin();
    ShowAll("_4_3");
}

TEST_F(OfferPopUps, SellAndGo) {
    Begin();
    const int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
    offers->OpenLoseOfferFromButton();
    RunningGame::PlayFor(0.5);
    auto window = WindowOf(offers->losePopupId);
    window->tile->purchaseButton->onClickNow();
    RunningGame::PlayFor(1);
    EXPECT_FALSE(window->isOpen);
    EXPECT_TRUE(StoreController::Instance()->DidPurchaseItem(offers->losePopupId));
    EXPECT_GT(CurrencyController::Instance()->GetAmount(CurrencyType::Gems), gems);
}

// A code has brought it, or a purchase that got lost.
TEST_F(OfferPopUps, GoWhenWhatTheySellHasComeInAnotherWay) {
    Begin();
    auto store = StoreController::Instance();
    for (const auto& offer : offers->offers) {
        if (offer.id == offers->losePopupId) continue;  // may be bought again, and ends with its time
        offers->ForceRealShowPopupOnce(offer.id);
        RunningGame::PlayFor(0.5);
        if (!offer.popUp->isOpen) continue;  // the player has the same for some days, or for ever
        store->OnPurchaseSuccess("ravelok.gems.1");
        EXPECT_TRUE(offer.popUp->isOpen) << offer.id;
        store->OnPurchaseSuccess(offer.id);
        EXPECT_FALSE(offer.popUp->isOpen) << offer.id;
    }
    auto pack = SceneObject::FindAll<StarterPackPopup>(SceneObject::Inactive::Included).front();
    StarterPackController::Instance->popUp->Open();
    RunningGame::PlayFor(0.5);
    EXPECT_TRUE(pack->purchaseButton->Object()->IsActive());
    store->OnPurchaseSuccess(StarterPackController::ProductId);
    EXPECT_FALSE(pack->purchaseButton->Object()->IsActive());
    for (const auto& unit : SceneObject::FindAll<SpecialUnitUIItem>(SceneObject::Inactive::Included)) {
        store->OnPurchaseSuccess(unit->ProductID());
        EXPECT_FALSE(unit->purchaseButton->isInteractable) << "in the shop: " << unit->ProductID();
    }
}

TEST_F(OfferPopUps, LeaveAButtonAfterALostBattle) {
    Begin();
    RunningGame::PlayFor(1);
    KeepShot("offer_menu");
    auto button = MenuPanel::Instance->Object()->Child("LossOffer")->Child(0);
    ASSERT_TRUE(button->IsActive());
    button->Get<Button>()->onClick();
    RunningGame::PlayFor(0.5);
    EXPECT_TRUE(WindowOf(offers->losePopupId)->isOpen);
}

}  // namespace
