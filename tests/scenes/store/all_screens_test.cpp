// Every screen where something is sold or given, in languages of all kinds and on screens of all shapes: each text is
// translated and has room.
#include "core/localization/localization.h"
#include "engine/ui/scroll_view.h"
#include "home/result/conclusion_controller.h"
#include "home/result/conclusion_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/shell/game_announcement_controller.h"
#include "home/shell/share_popup_panel.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/events/monetization_event_controller.h"
#include "home/store/iap/scroll_to_element.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/platform/cdk_exchange_panel.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/units_holder.h"
#include "sdk/ads/film_ad.h"
#include "sdk/ads/iaa.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/test_payment.h"
#include "tests/scenes/every_device.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"
#include "ui/way_out.h"

using MonetizationEvents::MonetizationEventController;
using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::StoreController;

namespace {

class StoreScreens : public EveryDevice {
protected:
    // As somebody to whom everything is offered.
    static void PlayToFullMenu() {
        ASSERT_TRUE(PlayUntil([] { return Mistvale::GameDataManager::Instance()->IsInit(); }));
        auto save = SaveController::Instance();
        save->Save("CurrentArenaIndex", false, 4);
        save->Save("TutorialIndex", false, 20);
        save->Save("PlayerStats", false, PlayerStats::SaveData{.wins = 12, .losses = 4, .gameAmount = 16});
        save->Save("DateLossOfferShown", false, Mistvale::NetworkDateTime::Now() - TimeSpan::FromMinutes(20));
        save->Save("Progress", false, ForgeData{16, 0});
        PiggyBank::PiggyBankData bank;
        bank.storedGems = 240;
        bank.hasBeenIntroduced = true;
        save->Save("PiggyBankProgress", false, bank);
        ASSERT_TRUE(PlayToMenu());
        PiggyBankController::Instance()->DebugSetOverrideUnlockArena(true);
        PiggyBankController::Instance()->DebugSetTier(0);
        PiggyBankController::Instance()->AddGems(240);
        Settle();
        CloseAll();
    }
    static void CloseAll() {
        for (const auto& popUp : SceneObject::FindAll<PopUp>()) popUp->Close();
        Application::RunFrames(10, 0.05);
    }

    static void SeeShop() {
        auto store = StoreController::Instance();
        store->OpenShop();
        for (int section = 0; section < 4; ++section) {
            store->OpenSectionFromNavbar(section);
            See("shop_" + std::to_string(section));
            auto view = store->GetScrollView(ShopSectionType(section));
            const float more = view->content->Size().x - view->Get<UiRect>()->Size().x;
            if (more <= 0) continue;
            for (float share : {0.5f, 1.f}) {
                view->SetNormalizedPosition({share, 1});
                See("shop_" + std::to_string(section) + (share < 1 ? "_middle" : "_end"));
            }
        }
        store->CloseShop(true);
        Settle();
    }
    static void SeeRunningPass() {
        ForgePassController::Instance()->OnForgePassPurchased();
        ScrollToElement::Instance()->ScrollToForgePass();
        Settle();
        See("shop_pass_runs");
        StoreController::Instance()->CloseShop(true);
        Settle();
    }
    // In the shop of somebody who has them all.
    static void SeeOwnedUnits() {
        for (const auto& card : CardController::Instance()->GetUnitsCardsData()) card->UpdateUnlocked(true);
        auto store = StoreController::Instance();
        store->OpenShop();
        store->OpenSectionFromNavbar(int(ShopSectionType::Units));
        See("shop_owned");
        store->CloseShop(true);
        Settle();
    }
    static void SeeOffers() {
        auto offers = PopUpController::Instance();
        for (const auto& offer : offers->offers) {
            offers->ForceRealShowPopupOnce(offer.id);
            See("offer_" + offer.id.substr(8));
            CloseAll();
        }
        PiggyBankPopUp::Instance->Open();
        Settle();
        See("piggy");
        CloseAll();
        StarterPackController::Instance->OpenStarterPack();
        See("starter");
        CloseAll();
        for (const char* event : {"druidsOffer", "inventorsWorkshop", "treasureHunt", "wizardsBargain"}) {
            MonetizationEventController::Instance()->ForceActivateEvent(std::string("chainOffer_") + event);
            ChainOfferPopUp::Instance()->Open();
            Settle();
            See(std::string("chain_") + event);
            ChainOfferPopUp::Instance()->Close();
            Settle();
        }
    }
    static void SeePayments() {
        auto payment =
            Ref<Mistvale::IAP::TestPayment>(Mistvale::IAP::PaymentApp::make()->Get<Mistvale::IAP::TestPayment>());
        payment->productName->SetText("-");
        const Mistvale::IAP::PreparedOrder order{"", "1", "offer_special", 1200};
        payment->Pay(order);
        payment->trouble->Object()->SetActive(true);
        See("payment");
        payment->buttons->SetActive(false);
        payment->waiting->SetActive(true);
        See("payment_waiting");
        Destroy(Ref<SceneObject>(payment->Object()));

        auto game = GameController::Instance();
        game->OnPurchaseSuccess();
        Application::RunFrames(2);
        KeepShot("paid");
        Settle();
        game->OnPurchaseFail();
        Application::RunFrames(2);
        KeepShot("not_paid");
        Settle();
    }
    static void SeeVideo() {
        Mistvale::IAA::IAA::ShowRewardedVideoAd([](bool) {}, {});
        Application::RunFrames(60);
        See("video");
        Application::RunFrames(400);
        See("video_end");
        EXPECT_TRUE(WayOut::Nearest()) << "Escape collects, too";
        SceneObject::Find<Mistvale::IAA::Impl::FilmAd>()->Leave();
        Settle();
    }
    static void SeeWindows() {
        auto game = GameController::Instance();
        game->OnCDKButtonClick();
        ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<CDKExchangePanel>()); }));
        See("redeem");
        CloseAll();
        game->OnShareButtonClick();
        ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<SharePopupPanel>()); }));
        See("share");
        CloseAll();
        game->OnRestorePurchaseClick();
        ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<MinigameFixProductPanel>()); }));
        See("repair_nothing");
        Mistvale::IAP::Order pack, wings;
        pack.productId = "ravelok.resources.pack";
        wings.productId = "ravelok.event.pack.5";
        SceneObject::Find<MinigameFixProductPanel>()->Init({pack, wings});
        See("repair");
        CloseAll();
        auto announcement = GameAnnouncementController::Instance();
        announcement->text->SetText(Localization::GetTranslation("share_invitation"));
        announcement->Panel->SetActive(true);
        See("announcement");
        EXPECT_TRUE(WayOut::Nearest());
        announcement->AgreeAnnouncement();
    }
    static void SeeResult() {
        ConclusionController::Instance()->gameConclusion.emplace(
            GameConclusionData::SaveData(0, true, 31, 1250, 25, false));
        auto panel = PanelController::Instance()->GetPanel<ConclusionPanel>();
        panel->SetData(true, true);
        panel->Open(0.2f, true);
        panel->SetMVP(*UnitsHolder::Instance()->GetUnitDataById("Bomber"), 64, 2);
        panel->ShowMVP();
        Application::RunFrames(80, 0.05);
        See("result");
    }
};

TEST_P(StoreScreens, HaveRoomForTranslatedTexts) {
    PlayToFullMenu();
    if (HasFatalFailure()) return;
    See("menu");
    SeeShop();
    SeeOffers();
    SeePayments();
    SeeWindows();
    SeeRunningPass();
    SeeOwnedUnits();
    SeeVideo();
    SeeResult();
}
INSTANTIATE_TEST_SUITE_P(Devices, StoreScreens, testing::ValuesIn(Devices()));

}  // namespace
