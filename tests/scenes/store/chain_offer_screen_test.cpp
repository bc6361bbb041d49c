// The window of the chain offers as the player sees it: steps are claimed, bought and cut short, and tokens win their
// milestones.
#include "core/sound_players/sound_controller.h"
#include "home/result/chest_opening_panel.h"
#include "home/shell/currency_particle_panel.h"
#include "home/shell/main_menu_wild_card_hider.h"
#include "home/shell/top_bar_panel.h"
#include "home/store/chain_offer/chain_offer_animator.h"
#include "home/store/chain_offer/chain_offer_claims.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_pop_up.h"
#include "home/store/chain_offer/chain_offer_token_bar.h"
#include "home/store/events/monetization_event_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/home/store/ware.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

using namespace ChainOffer;
using enum ChainOfferStepState;
using MonetizationEvents::MonetizationEventController;

namespace {

class ChainOfferWindow : public PlayerTest {
protected:
    explicit ChainOfferWindow(Vec2 size = {2160, 1080}) : PlayerTest(size) {}

    void Begin(const std::string& event) {
        game.emplace([](SaveController& save) { save.Save("CurrentArenaIndex", false, 4); });
        chain = ChainOfferController::Instance();
        window = ChainOfferPopUp::Instance();
        bar = window->Get<ChainOfferTokenBar>();
        Show(event);
    }
    void Show(const std::string& event) {
        MonetizationEventController::Instance()->ForceActivateEvent("chainOffer_" + event);
        window->Open();
        RunningGame::PlayFor(0.6);
    }

    int Current() const { return chain->GetCurrentStepIndex(); }
    Ref<ChainOfferStepItem> CurrentItem() const { return window->ItemOf(Current()); }
    void PressCurrent() const { RunningGame::Press(CurrentItem()->actionButton, 0.04); }
    bool WaitUntilCalm() const {
        return RunningGame::PlayUntil(15, [this] { return window->TakesTaps() && !bar->IsBusy(); });
    }
    static int Amount(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }
    // Of the current step's first reward.
    int Promised() const { return chain->GetCurrentStep()->rewards[0].GetScaledAmount(true); }

    std::optional<GameScene> game;
    Ref<ChainOfferController> chain;
    Ref<ChainOfferPopUp> window;
    Ref<ChainOfferTokenBar> bar;
};

TEST_F(ChainOfferWindow, IsDressedForEveryEvent) {
    Begin("druidsOffer");
    for (const char* event : {"druidsOffer", "inventorsWorkshop", "treasureHunt", "wizardsBargain"}) {
        Show(event);
        KeepShot(std::string("chain_") + event);
        EXPECT_EQ(CurrentItem()->GetState(), ChainOfferStepState::Current);
        EXPECT_EQ(window->ItemOf(5)->GetState(), Locked);
        window->Close();
        RunningGame::PlayFor(0.4);
    }
}

TEST_F(ChainOfferWindow, GivesEveryFreeStepOnce) {
    Begin("inventorsWorkshop");
    const int coins = Amount(CurrencyType::Coin), wood = Amount(CurrencyType::Wood);
    const int promisedCoins = Promised();
    PressCurrent();
    PressCurrent();
    for (int frame = 1; frame <= 9; ++frame) {
        KeepShot("chain_claim_" + std::to_string(frame));
        RunningGame::PlayFor(0.3);
        if (frame < 4) PressCurrent();
    }
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Amount(CurrencyType::Coin), coins + promisedCoins);
    ASSERT_EQ(Current(), 1);
    EXPECT_EQ(window->ItemOf(0), nullptr);

    const int promisedWood = Promised();
    PressCurrent();
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Amount(CurrencyType::Wood), wood + promisedWood);
    EXPECT_EQ(CurrentItem()->GetState(), ChainOfferStepState::Current);
}

TEST_F(ChainOfferWindow, SellsAStepOnlyForMoney) {
    Begin("druidsOffer");
    auto ware = std::make_shared<Ware>();
    ware->productID = "ravelok.event.pack.3";
    chain->GetActiveConfig()->steps[0] = {ChainOfferStepType::Paid, "", ware, {{ChainOfferRewardType::Gems, 60}}};
    window->RefreshUI();
    const int gems = Amount(CurrencyType::Gems), promised = chain->GetCurrentStep()->rewards[0].GetScaledAmount(false);

    PressCurrent();
    RunningGame::PlayFor(0.5);
    ware->Answer(false);
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Current(), 0);
    EXPECT_EQ(Amount(CurrencyType::Gems), gems);
    KeepShot("chain_for_money");

    // The answer may come when the player has left.
    PressCurrent();
    RunningGame::PlayFor(0.5);
    window->Close();
    RunningGame::PlayFor(0.5);
    ware->Answer(true);
    RunningGame::PlayFor(0.5);
    EXPECT_EQ(Amount(CurrencyType::Gems), gems + promised);
    window->Open();
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Current(), 1);
    EXPECT_EQ(CurrentItem()->GetState(), ChainOfferStepState::Current);
}

TEST_F(ChainOfferWindow, LosesNothingWhenItIsClosedInTheMiddle) {
    Begin("inventorsWorkshop");
    for (double moment : {0.05, 0.3, 0.7, 1.1, 1.5, 2.0}) {
        chain->DebugStartChain();
        window->Open();
        RunningGame::PlayFor(0.4);
        const int coins = Amount(CurrencyType::Coin), promised = Promised();
        PressCurrent();
        RunningGame::PlayFor(moment);
        window->Close();
        RunningGame::PlayFor(0.1);
        window->Open();
        ASSERT_TRUE(WaitUntilCalm()) << moment;
        EXPECT_EQ(Amount(CurrencyType::Coin), coins + promised) << moment;
        EXPECT_EQ(chain->GetEventTokens(), 5) << moment;
        ASSERT_EQ(Current(), 1) << moment;
        ASSERT_TRUE(CurrentItem()) << moment;
        EXPECT_EQ(CurrentItem()->GetState(), ChainOfferStepState::Current) << moment;
        window->Close();
        RunningGame::PlayFor(0.4);
    }
}

// One taps, and in that moment it ends.
TEST_F(ChainOfferWindow, TakesNoStepOfTheNextEvent) {
    Begin("inventorsWorkshop");
    PressCurrent();
    MonetizationEventController::Instance()->ForceActivateEvent("chainOffer_treasureHunt");
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Current(), 0);
}

TEST_F(ChainOfferWindow, MakesRoomForTheChestOfAStep) {
    Begin("inventorsWorkshop");
    chain->GetActiveConfig()->steps[0].rewards = {{ChainOfferRewardType::Chest}, {ChainOfferRewardType::Wood, 60}};
    window->RefreshUI();
    auto chests = PanelController::Instance()->GetPanel<ChestOpeningPanel>();
    PressCurrent();
    ASSERT_TRUE(RunningGame::PlayUntil(3, [=] { return chests->isOpen; }));
    RunningGame::PlayFor(6);
    KeepShot("chain_chest");
    EXPECT_EQ(window->canvasGroup->opacity, 0);
    chests->ForceClose();
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_FALSE(chests->isOpen);
    EXPECT_EQ(window->canvasGroup->opacity, 1);
    EXPECT_EQ(chain->GetEventTokens(), 5);
    EXPECT_EQ(CurrentItem()->GetStepIndex(), 1);
}

TEST_F(ChainOfferWindow, PaysEveryMilestoneOnce) {
    Begin("treasureHunt");
    const auto& milestones = chain->GetActiveConfig()->tokenMilestones;
    const int wood = Amount(CurrencyType::Wood), promised = milestones[0].reward.GetScaledAmount(false);
    chain->AddEventTokens(milestones[0].tokensRequired - chain->GetCurrentStep()->tokenRewardAmount);
    PressCurrent();
    RunningGame::PlayUntil(5, [this] { return bar->IsGranting(); });
    EXPECT_TRUE(window->Get<ChainOfferAnimator>()->IsAnimating()) << "as soon as the bar is full";
    // It waits for the next visit.
    window->Close();
    RunningGame::PlayFor(0.5);
    EXPECT_EQ(Amount(CurrencyType::Wood), wood);
    window->Open();
    ASSERT_TRUE(RunningGame::PlayUntil(5, [this] { return bar->IsGranting(); }));
    RunningGame::PlayFor(0.6);
    KeepShot("chain_milestone");
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_EQ(Amount(CurrencyType::Wood), wood + promised);

    // A chest is opened first, then the next step.
    chain->AddEventTokens(milestones[1].tokensRequired - chain->GetCurrentStep()->tokenRewardAmount);
    ASSERT_TRUE(WaitUntilCalm());
    PressCurrent();
    auto chests = PanelController::Instance()->GetPanel<ChestOpeningPanel>();
    ASSERT_TRUE(RunningGame::PlayUntil(10, [=] { return chests->isOpen; }));
    KeepShot("chain_milestone_chest");
    EXPECT_EQ(Current(), 2);
    EXPECT_EQ(CurrentItem()->GetState(), Locked);
    RunningGame::PlayFor(6);
    chests->ForceClose();
    ASSERT_TRUE(WaitUntilCalm());
    RunningGame::PlayFor(1);
    KeepShot("chain_after_chest");
    EXPECT_FALSE(chain->HasPendingTokenRewards());
    EXPECT_EQ(CurrentItem()->GetState(), ChainOfferStepState::Current);
}

TEST_F(ChainOfferWindow, PaysNoMilestoneWhileTheChestOfAStepIsOpened) {
    Begin("treasureHunt");
    chain->GetActiveConfig()->steps[0].rewards = {{ChainOfferRewardType::Chest}};
    chain->AddEventTokens(chain->GetActiveConfig()->tokenMilestones[0].tokensRequired);
    PressCurrent();
    ASSERT_TRUE(RunningGame::PlayUntil(3, [] { return PanelController::IsOpen<ChestOpeningPanel>(); }));
    RunningGame::PlayFor(3);
    EXPECT_TRUE(chain->HasPendingTokenRewards());
    PanelController::Find<ChestOpeningPanel>()->ForceClose();
    ASSERT_TRUE(WaitUntilCalm());
    EXPECT_FALSE(chain->HasPendingTokenRewards());
}

TEST_F(ChainOfferWindow, LetsAllCurrenciesOfAStepFly) {
    Begin("inventorsWorkshop");
    chain->GetActiveConfig()->steps[0].rewards = {{ChainOfferRewardType::Chest}, {ChainOfferRewardType::Wood, 60}};
    window->RefreshUI();
    CurrentItem()->PlayCurrencyParticlesForRewards("test");
    const auto flights = PanelController::Find<CurrencyParticlePanel>();
    EXPECT_EQ(flights->woodPI->Place().Position(), CurrentItem()->RewardIcon(1)->Place().Position());
    EXPECT_EQ(flights->Object()->GetAllInChildren<UiParticles>().size(), 5u)
        << "a burst for each currency, and this one";
}

// A sound is loaded when it is first heard.
TEST_F(ChainOfferWindow, KeepsTheFanfareForTheStepThatOpens) {
    Begin("treasureHunt");
    auto sounds = SceneObject::Create("Sounds")->Add<SoundController>();
    const auto isHeard = [=] { return sounds->IsSoundEffectLoaded(SoundType::MilestoneUnlock); };
    auto& milestone = chain->GetActiveConfig()->tokenMilestones[0];
    milestone.reward.type = ChainOfferRewardType::Chest;
    chain->AddEventTokens(milestone.tokensRequired - chain->GetCurrentStep()->tokenRewardAmount);
    ASSERT_TRUE(WaitUntilCalm());
    PressCurrent();
    auto chests = PanelController::Instance()->GetPanel<ChestOpeningPanel>();
    ASSERT_TRUE(RunningGame::PlayUntil(15, [=] { return chests->isOpen; }));
    EXPECT_FALSE(isHeard()) << "the next step is still locked";
    RunningGame::PlayFor(6);
    chests->ForceClose();
    EXPECT_TRUE(RunningGame::PlayUntil(15, isHeard));
}

TEST_F(ChainOfferWindow, OwesNothingWhenTheNextEventBegins) {
    Begin("treasureHunt");
    const auto& milestone = chain->GetActiveConfig()->tokenMilestones[0];
    const int wood = Amount(CurrencyType::Wood), promised = milestone.reward.GetScaledAmount(false);
    window->Close();
    chain->AddEventTokens(milestone.tokensRequired);
    Show("druidsOffer");
    EXPECT_EQ(Amount(CurrencyType::Wood), wood + promised);
}

// The player is quick: the last event's step is still being shown when the next one's window opens.
TEST_F(ChainOfferWindow, SellsTheNextEventAtOnce) {
    Begin("druidsOffer");
    for (const char* next : {"inventorsWorkshop", "treasureHunt", "wizardsBargain"}) {
        PressCurrent();
        RunningGame::PlayFor(0.5);
        window->Close();
        RunningGame::PlayFor(0.1);
        Show(next);
        ASSERT_EQ(Current(), 0) << next;
        PressCurrent();
        EXPECT_TRUE(RunningGame::PlayUntil(1, [this] { return Current() == 1; })) << next;
    }
}

TEST_F(ChainOfferWindow, TakesNoStepOfTheNextEventForOneThatWasPaidBefore) {
    Begin("druidsOffer");
    auto ware = std::make_shared<Ware>();
    chain->GetActiveConfig()->steps[0] = {ChainOfferStepType::Paid, "", ware, {{ChainOfferRewardType::Gems, 60}}};
    window->RefreshUI();
    const int gems = Amount(CurrencyType::Gems);
    PressCurrent();
    RunningGame::PlayFor(0.5);
    Show("treasureHunt");
    ware->Answer(true);
    RunningGame::PlayFor(0.1);
    EXPECT_GT(Amount(CurrencyType::Gems), gems);
    EXPECT_TRUE(window->TakesTaps()) << "nothing of this event was taken, so nothing is shown";
    EXPECT_EQ(Current(), 0);
}

TEST_F(ChainOfferWindow, ShakesThePadlockThatOpens) {
    Begin("inventorsWorkshop");
    const auto lock = window->ItemOf(1)->lockIcon;
    const Vec2 rest = lock->Place().LocalPosition().XY();
    float farthest = 0;
    PressCurrent();
    RunningGame::PlayUntil(15, [&] {
        farthest = std::max(farthest, Distance(lock->Place().LocalPosition().XY(), rest));
        return window->TakesTaps();
    });
    EXPECT_GT(farthest, 5);
    EXPECT_EQ(lock->Place().LocalPosition().XY(), rest);
}

// The last cards stay in their places.
TEST_F(ChainOfferWindow, GlowsForOneStepAtATime) {
    Begin("druidsOffer");
    while (Current() + 2 < chain->GetTotalSteps()) chain->DebugClaimCurrentStepInstant();
    ASSERT_TRUE(WaitUntilCalm());
    const auto taken = CurrentItem(), next = window->ItemOf(Current() + 1);
    PressCurrent();
    ASSERT_TRUE(RunningGame::PlayUntil(9, [=] { return next->lockIcon->GetSprite() == next->unlockedLockSprite; }));
    KeepShot("chain_padlock");
    EXPECT_FALSE(taken->backgroundComponent->Wish().enableGlow);
}

TEST_F(ChainOfferWindow, KeepsTheCounterOfWildCardsAsLongAsSomebodyNeedsIt) {
    Begin("treasureHunt");
    const auto counter = PanelController::Find<TopBarPanel>()->Get<MainMenuWildCardHider>()->wildCardDisplay;
    const auto flights = PanelController::Find<CurrencyParticlePanel>();
    const double flight = flights->GetEstimatedParticleDuration(CurrencyType::WildCard);
    const auto fly = [&] { flights->PlayParticle(CurrencyType::WildCard, {}, "test"); };
    const auto isThereAfter = [&](double seconds) {
        RunningGame::PlayFor(seconds);
        return counter->IsActiveInHierarchy();
    };
    EXPECT_TRUE(isThereAfter(0.1)) << "of the open window";
    window->Close();
    EXPECT_FALSE(isThereAfter(0.5));

    fly();
    EXPECT_TRUE(isThereAfter(flight * 0.6));
    fly();
    EXPECT_TRUE(isThereAfter(flight * 0.4 + 1.1)) << "the second flight is under way";
    EXPECT_FALSE(isThereAfter(flight + 1));

    fly();
    window->Open();
    EXPECT_TRUE(isThereAfter(flight + 2)) << "the window is open";
    fly();
    window->Close();
    EXPECT_TRUE(isThereAfter(0.5)) << "they are still flying";
    for (const auto& burst : flights->Object()->GetAllInChildren<UiParticles>())
        if (burst->IsFlying()) Destroy(Ref<SceneObject>(burst->Object()));
    EXPECT_FALSE(isThereAfter(0.1));
}

TEST_F(ChainOfferWindow, CelebratesTheLastStep) {
    Begin("wizardsBargain");
    chain->GetActiveConfig()->steps.back().rewards = {{ChainOfferRewardType::Coins, 10}};
    while (Current() + 1 < chain->GetTotalSteps()) chain->DebugClaimCurrentStepInstant();
    ASSERT_TRUE(WaitUntilCalm());
    KeepShot("chain_last_step");
    PressCurrent();
    RunningGame::PlayUntil(6, [this] { return window->completionParticles->IsFlying(); });
    RunningGame::PlayFor(0.6);
    KeepShot("chain_completed");
    EXPECT_TRUE(chain->SaveData().isCompleted);
    EXPECT_EQ(window->ItemOf(chain->GetTotalSteps() - 1)->GetState(), Claimed);
}

}  // namespace
