// Paying, watching, and collecting what got lost, as the player sees it.
#include "engine/net/web.h"
#include "engine/ui/label.h"
#include "engine/ui/reach.h"
#include "home/shell/settings_panel.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/platform/minigame_fix_product_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/ads/film_ad.h"
#include "sdk/ads/iaa.h"
#include "sdk/payments/iap.h"
#include "sdk/payments/payment_service.h"
#include "sdk/payments/test_payment.h"
#include "sdk/remote_config.h"
#include "tests/scenes/game_scene.h"
#include "tests/scenes/started_game.h"
#include "ui/loading_panel.h"
#include "ui/panel_controller.h"
#include "ui/purchase_info_panel.h"

using Mistvale::IAA::IAA;
using Mistvale::IAP::TestPayment;
using Fault = StandIn::Fault;

namespace {

class PaymentWindows : public StartScreen {
protected:
    void SetUp() override {
        ASSERT_TRUE(PlayToMenu());
        Settle();
    }
    // No question of this game may be left for the next one.
    void TearDown() override { Web::Finish(1); }
    static Ref<TestPayment> Window() { return SceneObject::Find<TestPayment>(); }
    void Purchase(const std::string& product) {
        MVIAPController::Instance()->Purchase(product, true,
                                              [this](bool isPaid) { heard.push_back(isPaid ? "paid" : "not paid"); });
    }
    void Buy(const std::string& product) {
        heard.clear();
        Purchase(product);
        EXPECT_TRUE(PlayUntil([] { return bool(Window()); }));
        Settle();
    }
    bool IsOver() {
        return PlayUntil([this] { return !heard.empty(); });
    }
    static bool IsWaiting() { return GameController::Instance()->GetLoadingPanel()->Object()->IsActive(); }
    // The money goes, and its answer gets lost.
    void PayInVain(const std::string& product, Fault afterwards) {
        Buy(product);
        service.SetFault(Fault::LostAnswer);
        Tap(pay);
        EXPECT_TRUE(PlayUntil([] { return Window()->trouble->Object()->IsActive(); }));
        service.SetFault(afterwards);
        Tap(cancel);
        EXPECT_TRUE(IsOver());
    }
    // The game ends between the payment and the goods.
    static void PayAndGetNothing(const std::string& product) {
        const auto pay = [&]() -> Task<> {
            const auto order = co_await Mistvale::IAP::PaymentService::CreateOrder(product);
            co_await Mistvale::IAP::PaymentService::PayForTest(order->prepayId);
        };
        const Task<> payment = pay();
        ASSERT_TRUE(PlayUntil([&] { return payment.IsDone(); }));
    }
    static std::vector<Ref<MinigameFixProductInfo>> OrdersInWindow(const char* shot) {
        EXPECT_TRUE(PlayUntil([] { return bool(SceneObject::Find<MinigameFixProductPanel>()); }));
        Settle();
        KeepShot(shot);
        return SceneObject::FindAll<MinigameFixProductInfo>();
    }
    static void CloseOrders() {
        SceneObject::Find<MinigameFixProductPanel>()->Close();
        Settle();
    }

    std::vector<std::string> heard;
    const Vec2 cancel{-280, -261}, pay{230, -261};
};

TEST_F(PaymentWindows, TakeNoMoneyAndForgiveALostAnswer) {
    Mistvale::RemoteConfig::Instance().Apply("{\"disableDebuggingFeatures\":false}");
    Buy("ravelok.resources.pack");
    EXPECT_EQ(Window()->price->Text(), "￥18.00") << "whatever the settings say, players get no test product";
    KeepShot("payment");
    Tap(cancel);
    ASSERT_TRUE(IsOver());
    EXPECT_EQ(heard, std::vector<std::string>{"not paid"});
    EXPECT_FALSE(Window() || IsWaiting());
    EXPECT_TRUE(GameController::Instance()->purchaseInfoPanel->Object()->IsActive());

    Buy("ravelok.first");
    service.SetFault(Fault::LostAnswer);
    Tap(pay);
    EXPECT_TRUE(PlayUntil([] { return Window()->trouble->Object()->IsActive(); }));
    KeepShot("payment_trouble");
    service.SetFault(Fault::Slowness);
    Tap(pay);
    KeepShot("payment_waiting");
    ASSERT_TRUE(IsOver());
    EXPECT_EQ(heard, std::vector<std::string>{"paid"});
    EXPECT_FALSE(Window() || IsWaiting());
}

// A scene that begins anew in the middle of it changes nothing.
TEST_F(PaymentWindows, OutliveTheScene) {
    for (bool isAnswered : {true, false}) {
        if (!isAnswered) service.SetFault(Fault::Slowness);
        heard.clear();
        Purchase("ravelok.gems.1");
        EXPECT_TRUE(!isAnswered || PlayUntil([] { return bool(Window()); }));
        GameController::Instance()->RestartScene();
        Ref<GameController> last = GameController::Instance();
        ASSERT_TRUE(
            PlayUntil([&] { return !last && GameController::Instance() && !LoadingScreen::Instance()->IsOpen; }));
        ASSERT_TRUE(PlayUntil([] { return bool(Window()); }));
        Settle();
        Tap(pay);
        ASSERT_TRUE(IsOver());
        EXPECT_EQ(heard, std::vector<std::string>{"paid"});
    }
}

// Two fingers on two prices.
TEST_F(PaymentWindows, ComeOneAtATime) {
    Purchase("ravelok.gems.1");
    Buy("ravelok.gems.2");
    ASSERT_TRUE(IsOver());
    EXPECT_EQ(heard, std::vector<std::string>{"not paid"});
    EXPECT_TRUE(IsWaiting()) << "the other one goes on";
    Tap(cancel);
    EXPECT_TRUE(PlayUntil([] { return !IsWaiting(); }));
}

// Whoever has perhaps paid is led to what they have paid for, and never asked to pay again.
TEST_F(PaymentWindows, GiveBackWhatWasPaidAndNeverCame) {
    const auto coins = [] { return CurrencyController::Instance()->GetAmount(CurrencyType::Coin); };
    const int before = coins();
    PayInVain("ravelok.resources.pack", Fault::ServerError);
    EXPECT_TRUE(OrdersInWindow("order_repair_unanswered").empty());
    CloseOrders();

    service.SetFault(Fault::None);
    auto panels = PanelController::Instance();
    panels->OpenSinglePanel(panels->GetPanel<SettingsPanel>());
    Settle();
    KeepShot("settings_restore");
    Tap({-300, -380});
    EXPECT_EQ(OrdersInWindow("order_repair").size(), 1u);
    CloseOrders();

    PayInVain("ravelok.event.pack.5", Fault::None);
    const auto rows = OrdersInWindow("order_repair_two");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(coins(), before);
    rows[0]->FixProduct();
    Settle();
    EXPECT_GT(coins(), before);
    EXPECT_EQ(Mistvale::IAP::IAP::PaidOrders().size(), 1u);
    KeepShot("order_repair_left");
    const int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
    rows[1]->FixProduct();  // of an event, and none is on
    Settle();
    EXPECT_GT(CurrencyController::Instance()->GetAmount(CurrencyType::Gems), gems);
    EXPECT_TRUE(Mistvale::IAP::IAP::PaidOrders().empty());
    KeepShot("order_repair_done");
}

// The service was silent in the middle of a payment, and nobody knows yet what was paid.
TEST_F(PaymentWindows, SellNothingTwiceToWhoeverTriesAgain) {
    const std::string pack = StarterPackController::ProductId;
    PayInVain(pack, Fault::ServerError);
    EXPECT_TRUE(OrdersInWindow("order_repair_unanswered").empty());
    CloseOrders();
    const auto tryAgain = [&] {
        heard.clear();
        Purchase(pack);
        EXPECT_TRUE(IsOver());
        EXPECT_EQ(heard, std::vector<std::string>{"not paid"});
        EXPECT_FALSE(Window());
    };
    tryAgain();
    EXPECT_FALSE(IsWaiting());
    Application::RunFrames(10);
    KeepShot("payment_nobody_answers");
    service.SetFault(Fault::None);
    tryAgain();
    const auto rows = OrdersInWindow("order_repair_tried_again");
    ASSERT_EQ(rows.size(), 1u);
    rows[0]->FixProduct();
    EXPECT_TRUE(StarterPackController::Instance->ProductHasPurchased());
    EXPECT_EQ(service.Count("POST", "/prepay"), 1);
}

// At the next start it comes before any offer.
TEST_F(PaymentWindows, BringBackWhatNeverCame) {
    PayAndGetNothing("ravelok.special.offer");
    Mistvale::IAP::IAP::Init();
    GameController::Instance()->RestartScene();
    ASSERT_TRUE(PlayUntil([] { return bool(SceneObject::Find<MinigameFixProductInfo>()); }));
    Settle();
    KeepShot("order_repair_at_start");
    EXPECT_TRUE(IsInReach(*SceneObject::Find<MinigameFixProductInfo>()->Object()->GetInChildren<Button>()->Object()));
}

// Also by the button that the window of an event has for it.
TEST_F(PaymentWindows, BringBackTheStepOfAnEvent) {
    ArenaProgressionController::Instance()->currentArenaIndex = 4;
    GameController::Instance()->playerStats.wins = 12;
    const auto chain = ChainOfferController::Instance();
    ASSERT_TRUE(PlayUntil([=] { return chain->IsChainActive(); }));
    // Frames are quicker here than the service's clock: by its next answer the event must have begun there, too.
    const TimeSpan ahead = chain->SaveData().StartTime() - DeviceClock::Now();
    std::this_thread::sleep_for(std::chrono::duration<double>(ahead.TotalSeconds() + 1));
    chain->DebugClaimUntilPaidStep();
    const int step = chain->GetCurrentStepIndex();
    const auto window = ChainOfferPopUp::Instance();
    window->Open();
    Settle();
    for (const bool isPaid : {false, true}) {
        if (isPaid) PayAndGetNothing(chain->GetCurrentStep()->iapItemData->productID);
        const int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
        RunningGame::Press(window->restoreButton);
        ASSERT_TRUE(PlayUntil([=] { return window->TakesTaps(); }));
        EXPECT_EQ(chain->GetCurrentStepIndex(), step + isPaid);
        EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Gems) > gems, isPaid);
    }
    KeepShot("event_step_brought_back");
}

TEST_F(PaymentWindows, AFilmMustBeSeenToItsEnd) {
    for (bool isPatient : {false, true}) {
        heard.clear();
        IAA::ShowRewardedVideoAd([this](bool isWatched) { heard.push_back(isWatched ? "watched" : "left"); }, {});
        Application::RunFrames(30);
        KeepShot("video_start");
        Application::RunFrames(isPatient ? 120 : 1);
        KeepShot("video_middle");
        if (isPatient) Application::RunFrames(260);
        KeepShot(isPatient ? "video_end" : "video_left");
        Tap(isPatient ? Vec2(0, -420) : Vec2(990, 458));
        EXPECT_EQ(heard, std::vector<std::string>{isPatient ? "watched" : "left"});
        EXPECT_FALSE(SceneObject::Find<Mistvale::IAA::Impl::FilmAd>());
    }
}

}  // namespace
