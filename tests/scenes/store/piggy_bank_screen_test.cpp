// The piggy bank in the menu and in its window, and the starter pack beside it.
#include "core/localization/localization.h"
#include "core/wanted_settings.h"
#include "engine/ui/image_view.h"
#include "engine/ui/label.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/leaderboard/animated_weekly_leaderboard_panel.h"
#include "home/start/mv_ab_test_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/pop_up_controller.h"
#include "home/store/offers/starter_pack_controller.h"
#include "home/store/offers/starter_pack_popup.h"
#include "home/store/piggy_bank/piggy_bank_controller.h"
#include "home/store/piggy_bank/piggy_bank_menu_button.h"
#include "home/store/piggy_bank/piggy_bank_pop_up.h"
#include "home/store/piggy_bank/piggy_bank_swing_animator.h"
#include "home/store/piggy_bank/piggy_picture.h"
#include "player/cards/card_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/payments/debugging_implementation.h"
#include "tests/home/store/ware.h"
#include "tests/scenes/game_scene.h"
#include "ui/button.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

using Quillon::Distribution::Localization;
using Tessaro::Internal::IAP::StoreController;

namespace {

class PiggyBankScreen : public PlayerTest {
protected:
    PiggyBankScreen() : PlayerTest({2160, 1080}) {}
    ~PiggyBankScreen() override { Localization::ForceLanguage(""); }

    void Begin(PiggyBank::PiggyBankData data, const std::function<void(SaveController&)>& prepare = {}) {
        WantedSettings::Add("PiggyBankRemoteConfig.unlockAtArenaIndex=3");
        game.emplace([&](SaveController& save) {
            save.Save("CurrentArenaIndex", false, 3);
            save.Save("PiggyBankProgress", false, data);
            if (prepare) prepare(save);
        });
        Mistvale::IAP::IAP::Use(SceneObject::Create("Payments")->Add<Mistvale::IAP::Impl::DebuggingImplementation>());
        bank = PiggyBankController::Instance();
        window = PiggyBankPopUp::Instance;
        button = SceneObject::Find<PiggyBankMenuButton>();
    }
    void BeginInPeace(PiggyBank::PiggyBankData data, const std::function<void(SaveController&)>& prepare = {}) {
        Begin(data, prepare);
        RunningGame::PlayFor(0.5);
        CloseOthers();
        RunningGame::PlayFor(0.5);
    }
    // Offers and the week's race, which come up by themselves.
    static void CloseOthers() {
        for (const auto& offer : PopUpController::Instance()->offers)
            if (offer.popUp->isOpen) offer.popUp->Close();
        auto week = PanelController::Instance()->GetPanel<AnimatedWeeklyLeaderboardPanel>();
        if (week && week->isOpen) week->ForceClose();
    }
    static PiggyBank::PiggyBankData With(int gems, int tier = 0) {
        PiggyBank::PiggyBankData data;
        data.storedGems = gems;
        data.currentTierIndex = tier;
        data.hasBeenIntroduced = true;
        return data;
    }
    Ref<Tessaro::Button> Price() const { return window->iapUIItem->purchaseButton; }

    std::optional<GameScene> game;
    Ref<PiggyBankController> bank;
    Ref<PiggyBankPopUp> window;
    Ref<PiggyBankMenuButton> button;
};

TEST_F(PiggyBankScreen, CountsWhatHasComeIn) {
    auto data = With(440);
    data.lastDisplayedGems = 200;
    BeginInPeace(data);
    RunningGame::PlayFor(2);
    KeepShot("piggy_menu");
    RunningGame::Press(button);
    RunningGame::PlayFor(0.2);
    EXPECT_GT(window->DisplayedGems(), 200);
    EXPECT_LT(window->DisplayedGems(), 440);
    RunningGame::PlayFor(1.5);
    KeepShot("piggy_half");
    EXPECT_EQ(window->DisplayedGems(), 440);
    EXPECT_FALSE(Price()->isInteractable);
    RunningGame::Press(Price());
    EXPECT_EQ(bank->StoredGems(), 440);
}

TEST_F(PiggyBankScreen, SellsAFullBankOnce) {
    auto data = With(600);
    data.lastDisplayedGems = 500;
    BeginInPeace(data);
    RunningGame::Press(button);
    RunningGame::PlayFor(0.4);
    EXPECT_FALSE(Price()->isInteractable);
    RunningGame::PlayFor(1.5);
    KeepShot("piggy_full");
    EXPECT_TRUE(Price()->isInteractable);

    const int gems = CurrencyController::Instance()->GetAmount(CurrencyType::Gems);
    RunningGame::Press(Price());
    RunningGame::PlayFor(0.4);
    KeepShot("piggy_breaking");
    RunningGame::PlayFor(1);
    KeepShot("piggy_broken");
    window->iapUIItem->OnPurchaseCompleteEvent(true);  // told again
    EXPECT_EQ(CurrencyController::Instance()->GetAmount(CurrencyType::Gems), gems + 600);
    window->Close();
    RunningGame::PlayFor(0.5);
    EXPECT_EQ(bank->SaveData().currentTierIndex, 1);
    RunningGame::PlayFor(2);
    KeepShot("piggy_menu_next");
    RunningGame::Press(button);
    RunningGame::PlayFor(1.5);
    KeepShot("piggy_empty");
    EXPECT_EQ(window->DisplayedGems(), 0);
}

TEST_F(PiggyBankScreen, LeavesNothingOfTheBrokenBankToTheNextOne) {
    BeginInPeace(With(600));
    window->Open();
    RunningGame::PlayFor(2);
    RunningGame::Press(Price());
    RunningGame::PlayFor(0.7);
    window->Close();
    RunningGame::PlayFor(0.5);
    window->Open();
    RunningGame::PlayFor(0.1);
    for (const auto& burst : window->Object()->GetAllInChildren<UiParticles>()) EXPECT_FALSE(burst->IsFlying());
    const auto belly = window->picture;
    EXPECT_EQ(belly->heap->Get<UiRect>()->AnchoredPosition().y, belly->heapAtBottom);
}

// It was paid for, and the game ended: what is missing is collected in a window of its own.
TEST_F(PiggyBankScreen, ShowsTheNextBankWhenThisOneIsCollectedElsewhere) {
    for (double secondsAfterOpening : {0.1, 1.5}) {
        BeginInPeace(With(600));
        window->Open();
        RunningGame::PlayFor(secondsAfterOpening);
        StoreController::Instance()->OnPurchaseSuccess("ravelok.piggy.bank.1");
        RunningGame::PlayFor(1);
        KeepShot("piggy_collected_elsewhere");
        EXPECT_EQ(window->titleText->Text(), Localization::GetTranslation("piggy_bank_wood"));
        EXPECT_EQ(window->iapUIItem->ProductID(), "ravelok.piggy.bank.2");
        EXPECT_EQ(window->DisplayedGems(), 0);
        EXPECT_FALSE(Price()->isInteractable);
        game.reset();
    }
}

TEST_F(PiggyBankScreen, MakesRoomForTheNextOneWhenItIsPaidAfterTheWindowHasClosed) {
    BeginInPeace(With(600));
    window->Open();
    RunningGame::PlayFor(2);
    auto ware = std::make_shared<Ware>();
    window->iapUIItem->itemDataSO = ware;
    RunningGame::Press(Price());
    window->Close();
    RunningGame::PlayFor(0.5);
    ware->Answer(true);
    window->Open();
    RunningGame::PlayFor(1);
    EXPECT_EQ(window->titleText->Text(), Localization::GetTranslation("piggy_bank_wood"));
}

TEST_F(PiggyBankScreen, ShakesItsPadlockAndPutsItBack) {
    BeginInPeace(With(600));
    const auto lock = window->lockIcon;
    const Vec2 rest = lock->Place().LocalPosition().XY();
    const auto isShaken = [&] { return Distance(lock->Place().LocalPosition().XY(), rest) > 5; };
    window->Open();
    EXPECT_TRUE(RunningGame::PlayUntil(3, isShaken));
    bank->OnDataChanged();  // in the middle of it
    EXPECT_EQ(lock->Place().LocalPosition().XY(), rest);
}

TEST_F(PiggyBankScreen, OpensByItselfWhenAVictoryHasFilledIt) {
    auto data = With(600);
    data.lastWinGemsAdded = 40;
    data.lastDisplayedGems = 560;
    Begin(data, [](SaveController& save) {
        save.Save("BattleConclusion", true, GameConclusionData::SaveData{3, true, 0, 0, 0, false});
        save.Save("ConclusionSteps", false, 0);
    });
    DailyWinRewardsController::Instance()->claimedToday = 5;  // no chest that waits for a tap
    EXPECT_TRUE(RunningGame::PlayUntil(5, [&] { return bank->LastWinGemsAdded() == 0; }));
    RunningGame::PlayFor(0.9);
    KeepShot("piggy_flight");
    EXPECT_FALSE(window->IsOpen());
    EXPECT_TRUE(RunningGame::PlayUntil(40, [&] {
        CloseOthers();
        return window->IsOpen();
    }));
    EXPECT_FALSE(ConclusionController::Instance()->IsConclusionRunning());
}

TEST_F(PiggyBankScreen, SwingsNowAndThen) {
    BeginInPeace(With(100));
    auto rope = SceneObject::Find<PiggyBankSwingAnimator>()->Get<UiRect>();
    const Vec2 place = rope->AnchoredPosition();
    EXPECT_TRUE(RunningGame::PlayUntil(45, [&] { return std::abs(rope->Place().LocalAngle()) > 5; }));
    KeepShot("piggy_swing");
    RunningGame::PlayFor(5);
    EXPECT_EQ(rope->Place().LocalAngle(), 0);
    EXPECT_EQ(rope->AnchoredPosition(), place);
}

TEST_F(PiggyBankScreen, HasRoomForLongWords) {
    Localization::ForceLanguage("DE");
    BeginInPeace(With(300, 2));
    for (int tier = 2; tier < 5; ++tier) {
        bank->DebugSetTier(tier);
        if (tier == 4) bank->DebugFillToCapacity();
        window->Open();
        RunningGame::PlayFor(2);
        KeepShot("piggy_de_" + std::to_string(tier));
        window->Close();
        RunningGame::PlayFor(0.5);
    }
}

TEST_F(PiggyBankScreen, StandsBesideTheStarterPack) {
    BeginInPeace(With(100), [](SaveController& save) {
        save.Object()->Add<MVABTestController>()->ABGroups[MVABTestController::StarterPackKey] =
            MVABTestController::StarterPackGroup;
    });
    auto menu = MenuPanel::Instance;
    auto pack = StarterPackController::Instance;
    RunningGame::PlayFor(1);
    KeepShot("starter_menu");
    ASSERT_TRUE(menu->starterPackButton->IsActive());
    EXPECT_TRUE(menu->starterPackTip->IsActive());
    RunningGame::Press(menu->starterPackButton);
    RunningGame::PlayFor(0.5);
    EXPECT_FALSE(menu->starterPackTip->IsActive());
    KeepShot("starter_offer");
    auto contents = SceneObject::Find<StarterPackPopup>();
    ASSERT_EQ(contents->rewardItems.size(), 3u);
    for (const auto& day : contents->rewardItems) EXPECT_FALSE(day->claimButton->isInteractable);

    auto card = CardController::Instance()->GetUnitCardData("Spike");
    RunningGame::Press(contents->purchaseButton);
    RunningGame::PlayFor(0.7);
    EXPECT_TRUE(pack->ProductHasPurchased());
    EXPECT_TRUE(card->isUnlocked);
    EXPECT_FALSE(contents->purchaseButton->Object()->IsActive());
    KeepShot("starter_bought");
    RunningGame::PlayFor(2);
    KeepShot("starter_cards");
}

}  // namespace
