// Chain offers and the calendar that runs them.
#include <gmock/gmock.h>

#include "engine/base/device_clock.h"
#include "home/progression/cards/chest_controller.h"
#include "home/retention/local_notification_controller.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/chain_offer/chain_offer_event.h"
#include "home/store/events/monetization_event_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/career/game_controller.h"
#include "player/purse/currency_controller.h"
#include "sdk/network_date_time.h"
#include "sdk/payments/abstract_implementation.h"
#include "tests/core/game_world.h"
#include "tests/home/store/ware.h"

using namespace ChainOffer;
using namespace MonetizationEvents;
using enum ChainOfferRewardType;
using Chests::ChestType;
using Mistvale::IAP::IAP;

namespace {

const DateTime firstDay(2026, 1, 19, 6);

struct OrdersOfTheTest : Mistvale::IAP::Impl::AbstractImplementation {
    void Init() override {}
    Task<> PurchaseProduct(Mistvale::IAP::Impl::Purchase) override { co_return; }
    Task<> LoadPaidOrders(std::function<void()> onLoaded) override {
        co_await NextFrame();
        onLoaded();
    }
    void CompleteOrder(const Mistvale::IAP::Order& order) override {
        std::erase_if(PaidOrders, [&](const auto& other) { return other.id == order.id; });
    }
};

class Chain : public GameWorld {
protected:
    Chain() {
        ware->productID = "ravelok.event.pack.5";
        for (const char* id : {"A", "B"}) {
            auto config = chains.emplace_back(std::make_shared<ChainOfferConfigSO>());
            config->eventId = id;
            config->useEventTokens = true;
            config->tokenMilestones = {{10, {Coins, 100}}, {20, {Gems, 7}}};
            config->steps = {{.rewards = {{Coins, 50}}, .tokenRewardAmount = 4},
                             {ChainOfferStepType::Paid, "", ware, {{Gems, 30}, {Wood, 60}, {Coins, 999}}, 35},
                             {.rewards = {{Wood, 20}}}};
        }
        GoTo(firstDay + TimeSpan::FromDays(1));
        Begin();
    }
    static void GoTo(DateTime now) { Mistvale::NetworkDateTime::UpdateNetworkDateTime(now); }

    // The game scene, for a player in the fourth arena.
    void Begin() {
        Start<CurrencyController, GameController, ArenaProgressionController, ChestController, ChainOfferController,
              MonetizationEventController>([this](SceneObject& controllers) {
            auto calendar = std::make_shared<MonetizationEventSchedulerConfig>();
            calendar->rotatingEvents = {chains.begin(), chains.end()};
            calendar->timedEvents = holidays;
            controllers.GetInChildren<MonetizationEventController>()->schedulerConfig = calendar;
            controllers.GetInChildren<ChainOfferController>()->availableConfigs = chains;
        });
        ArenaProgressionController::Instance()->currentArenaIndex = arena;
        chain = ChainOfferController::Instance();
        events = MonetizationEventController::Instance();
        Play();
    }
    void Play(double seconds = 2) { Frames(int(seconds * 10), 0.1); }
    std::string Live() { return events->HasActiveEvent() ? events->ActiveEvent()->EventId() : "none"; }
    static int Amount(CurrencyType type) { return CurrencyController::Instance()->GetAmount(type); }

    std::shared_ptr<Ware> ware = std::make_shared<Ware>();
    std::vector<std::shared_ptr<ChainOfferConfigSO>> chains;
    std::vector<TimedEventEntry> holidays;
    int arena = 4;
    Ref<ChainOfferController> chain;
    Ref<MonetizationEventController> events;
};

TEST_F(Chain, WaitsForPlayersToGetFarEnough) {
    EXPECT_EQ(Live(), "A");
    chain->DebugResetSaveData();
    arena = 3;
    Begin();
    EXPECT_EQ(Live(), "none");
    ArenaProgressionController::Instance()->currentArenaIndex = 4;
    chains[0]->minWins = 1;
    Play();
    EXPECT_EQ(Live(), "none");
    GameController::Instance()->playerStats.wins = 1;
    Play();
    EXPECT_EQ(Live(), "A");
}

TEST_F(Chain, GivesStepAfterStep) {
    const int coins = Amount(CurrencyType::Coin), gems = Amount(CurrencyType::Gems), wood = Amount(CurrencyType::Wood);
    std::vector<std::string> told;
    chain->OnStepClaimed.Add(chain, std::function<void()>([&] { told.push_back("step"); }));
    chain->OnChainOfferEnded.Add(chain, std::function<void()>([&] { told.push_back("end"); }));

    EXPECT_EQ(std::pair(chains[0]->GetFreeStepsCount(), chains[0]->GetPaidStepsCount()), std::pair(2, 1));
    EXPECT_EQ(chains[0]->GetTotalTokensRequired(), 10) << "of the first milestone";
    EXPECT_TRUE(chain->CanClaimCurrentStep());
    ASSERT_TRUE(chain->ClaimFreeStep());
    EXPECT_EQ(Amount(CurrencyType::Coin), coins + 50);
    EXPECT_FALSE(chain->ClaimFreeStep());  // the next one is to be paid

    int answers = 0;
    const auto answer = [&](bool success, const auto&) { answers += success ? 1 : 10; };
    chain->PurchasePaidStep(answer, false);
    ware->Answer(false);
    EXPECT_EQ(answers, 10);
    EXPECT_EQ(chain->GetCurrentStepIndex(), 1);
    chain->PurchasePaidStep(answer, false);
    ware->Answer(true);
    EXPECT_EQ(answers, 11);
    EXPECT_EQ(Amount(CurrencyType::Gems), gems + 30);
    EXPECT_EQ(Amount(CurrencyType::Wood), wood + 60);
    EXPECT_EQ(Amount(CurrencyType::Coin), coins + 50);  // a third reward doesn't count

    ASSERT_TRUE(chain->ClaimFreeStep());
    EXPECT_THAT(told, testing::ElementsAre("step", "step", "end", "step"));
    EXPECT_TRUE(chain->SaveData().isCompleted);
    EXPECT_EQ(chain->GetPaidStepsClaimed(), 1);
    EXPECT_FALSE(chain->CanClaimCurrentStep());
    EXPECT_EQ(Live(), "A");  // until its time is over
}

TEST_F(Chain, GoesOnAfterARestart) {
    chain->ClaimFreeStep();
    events->MarkCurrentActivationAsSeen();
    GoTo(firstDay + TimeSpan::FromDays(6));
    arena = 9;
    Begin();
    EXPECT_EQ(Live(), "A");
    EXPECT_EQ(chain->GetCurrentStepIndex(), 1);
    EXPECT_TRUE(chain->IsStepClaimed(0));
    EXPECT_EQ(chain->GetEventTokens(), 4);
    EXPECT_EQ(chain->GetRewardScalingArenaIndex(), 4);  // where it began
    EXPECT_EQ(chain->GetNbrEvent("A"), 1);
    EXPECT_TRUE(events->HasSeenCurrentActivation());
    EXPECT_NEAR((events->GetLastSeenActivationTime() - chain->SaveData().StartTime()).TotalSeconds(), 0, 1);
    EXPECT_EQ(chain->GetRemainingTime().Days(), 0);

    // Three weeks away, and the same chain has come again: everything is new.
    GoTo(firstDay + TimeSpan::FromDays(29));
    Begin();
    EXPECT_EQ(Live(), "A");
    EXPECT_EQ(chain->GetCurrentStepIndex(), 0);
    EXPECT_EQ(chain->GetNbrEvent("A"), 2);
    EXPECT_FALSE(events->HasSeenCurrentActivation());
}

TEST_F(Chain, MakesRoomForTheNextEventAndForHolidays) {
    int changes = 0;
    events->OnActiveEventChanged.Add(events, std::function<void()>([&] { ++changes; }));
    chain->ClaimFreeStep();
    GoTo(firstDay + TimeSpan::FromDays(7) - TimeSpan::FromSeconds(1));
    Play(0.9);
    EXPECT_EQ(Live(), "A");
    Play(1);
    EXPECT_EQ(Live(), "B");
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(chain->GetCurrentStepIndex(), 0);
    EXPECT_FALSE(events->HasSeenCurrentActivation());
    EXPECT_TRUE(chain->IsOnCooldown("A"));
    EXPECT_FALSE(chain->IsOnCooldown("B"));

    // In a battle nothing changes, and right after it everything is as it should be.
    GameController::Instance()->gameSection = GameSection::inGame;
    GoTo(firstDay + TimeSpan::FromDays(14));
    Play();
    EXPECT_EQ(changes, 1);
    GameController::Instance()->gameSection = GameSection::mainMenu;
    EXPECT_EQ(Live(), "A");  // its cooldown doesn't count: the calendar knows better

    holidays = {{chains[1], 2, 4, 2}};
    chain->DebugResetSaveData();
    Begin();
    EXPECT_EQ(chain->SaveData().EndTime(), DateTime(2026, 2, 4, 6));
    GoTo(DateTime(2026, 2, 4, 6));
    Play();
    EXPECT_EQ(Live(), "B");
    EXPECT_EQ(chain->GetRemainingTime().Days(), 1);
}

// An event that stands in a scene comes and goes with its object.
TEST_F(Chain, IsAnEventForAsLongAsItStands) {
    events->UnregisterEvent(events->GetEvent("B"));
    ASSERT_FALSE(events->GetEvent("B"));
    auto stand = SceneObject::Create("Stand");
    stand->SetActive(false);
    auto event = stand->Add<ChainOfferEvent>();
    event->chainOfferController = chain;
    event->specificConfig = chains[1];
    stand->SetActive(true);
    ASSERT_TRUE(events->GetEvent("B"));
    EXPECT_FALSE(events->GetEvent("B")->IsActive());
    EXPECT_EQ(events->GetEvent("B")->DisplayName(), "Event");
    EXPECT_EQ(Live(), "A");
    events->ForceActivateEvent("B");
    EXPECT_EQ(Live(), "B");
    EXPECT_EQ(chain->activeConfig, chains[1]);
    stand->SetActive(false);
    EXPECT_FALSE(events->GetEvent("B"));
    EXPECT_EQ(Live(), "A") << "the calendar goes on";
}

TEST_F(Chain, GivesNothingTwiceWhenTheClockIsSetBack) {
    chain->ClaimFreeStep();
    GoTo(firstDay + TimeSpan::FromHours(2));  // before the player came
    Play();
    EXPECT_EQ(Live(), "A");
    EXPECT_EQ(chain->GetCurrentStepIndex(), 1);
    EXPECT_EQ(chain->GetNbrEvent("A"), 1);
}

// The clocks there are behind the beginning of the event that the player is in.
TEST_F(Chain, GoesOnForWhoFliesWest) {
    const DateTime beginning = firstDay + TimeSpan::FromDays(7);
    GoTo(beginning + TimeSpan::FromHours(1));
    Begin();
    ASSERT_EQ(Live(), "B");
    chain->ClaimFreeStep();
    for (const double hours : {-5, -4, 2}) {
        GoTo(beginning + TimeSpan::FromHours(hours));
        Play();
        EXPECT_EQ(Live(), "B") << hours;
        Begin();
        EXPECT_EQ(Live(), "B") << hours;
        EXPECT_EQ(chain->GetCurrentStepIndex(), 1) << hours;
        EXPECT_EQ(events->GetNextEvent()->config->eventId, "A") << hours;
    }
    EXPECT_EQ(chain->GetNbrEvent("B"), 1);
    GoTo(firstDay + TimeSpan::FromDays(3));
    Begin();
    EXPECT_EQ(Live(), "A") << "nobody flies that far";
}

TEST_F(Chain, FillsTheBarsOfItsTokensOneAfterTheOther) {
    chain->AddEventTokens(4);
    EXPECT_FLOAT_EQ(chain->GetTokenProgressPercent(), 0.4f);
    EXPECT_FALSE(chain->HasPendingTokenRewards());
    chain->AddEventTokens(31);  // 5 more than both need
    chain->AddEventTokens(100);
    EXPECT_EQ(chain->GetTokenTierIndex(), 1);
    EXPECT_EQ(chain->GetEventTokens(), 20);
    const int coins = Amount(CurrencyType::Coin), gems = Amount(CurrencyType::Gems);
    EXPECT_EQ(chain->TryGrantNextPendingTokenReward(), Coins);
    EXPECT_EQ(chain->TryGrantNextPendingTokenReward(), Gems);
    EXPECT_EQ(chain->TryGrantNextPendingTokenReward(), std::nullopt);
    EXPECT_EQ(Amount(CurrencyType::Coin), coins + 100);
    EXPECT_EQ(Amount(CurrencyType::Gems), gems + 7);

    chains[0]->tokenMilestones.assign(12, {1, {Coins, 1}});
    chain->DebugResetCurrentEvent();
    chain->AddEventTokens(100);  // no more than ten at once
    EXPECT_EQ(chain->GetTokenTierIndex(), 10);
    EXPECT_EQ(chain->GetEventTokens(), 0);
}

TEST_F(Chain, HandsOverWhatWasPaidAfterItsEnd) {
    chain->ClaimFreeStep();
    const int gems = Amount(CurrencyType::Gems);
    bool isPaid = false;
    chain->PurchasePaidStep([&](bool success, const auto&) { isPaid = success; }, false);
    GoTo(firstDay + TimeSpan::FromDays(8));
    Play();
    ASSERT_EQ(Live(), "B");
    ware->Answer(true);
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Amount(CurrencyType::Gems), gems + 30);
    // The new chain has nothing to do with it.
    EXPECT_EQ(chain->GetCurrentStepIndex(), 0);
    EXPECT_EQ(chain->GetEventTokens(), 0);
}

TEST_F(Chain, RestoresAPaidStepOnce) {
    auto orders = SceneObject::Create("Payments")->Add<OrdersOfTheTest>();
    IAP::Use(orders);
    orders->PaidOrders = {{.id = "1", .productId = "ravelok.event.pack.3"}, {.id = "2", .productId = ware->productID}};
    std::vector<bool> answers;
    const auto restore = [&] {
        chain->TryRestorePurchasePaidStep([&](bool success, const auto&) { answers.push_back(success); }, false);
        Play(0.3);
    };
    restore();  // the step that is on is a gift
    chain->ClaimFreeStep();
    const int gems = Amount(CurrencyType::Gems);
    restore();
    restore();
    EXPECT_THAT(answers, testing::ElementsAre(false, true, false));
    EXPECT_EQ(Amount(CurrencyType::Gems), gems + 30);
    ASSERT_EQ(orders->PaidOrders.size(), 1u);
    EXPECT_EQ(orders->PaidOrders[0].id, "1");
}

TEST_F(Chain, LeavesAPaidStepForLaterWhenTheSceneIsGone) {
    auto orders = SceneObject::Create("Payments")->Add<OrdersOfTheTest>();
    IAP::Use(orders);
    orders->PaidOrders = {{.id = "1", .productId = ware->productID}};
    chain->ClaimFreeStep();
    std::vector<bool> answers;
    chain->TryRestorePurchasePaidStep([&](bool success, const auto&) { answers.push_back(success); }, false);
    Destroy(GameController::Instance()->Object());
    Play(0.3);
    EXPECT_THAT(answers, testing::ElementsAre(false));
    EXPECT_EQ(orders->PaidOrders.size(), 1u);
}

TEST_F(Chain, PutsOffTheChestThatIsToBeShown) {
    chains[0]->steps[0].rewards = {{Chest, 1, ChestType::Gold}, {Coins, 10}};
    std::optional<ChainOfferRewardData> chest;
    const int coins = Amount(CurrencyType::Coin);
    ASSERT_TRUE(chain->ClaimFreeStepDeferChest(chest));
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->chestType, ChestType::Gold);
    EXPECT_EQ(Amount(CurrencyType::Coin), coins + 10);
    EXPECT_FALSE(ChestController::Instance()->HasQueuedChests());
}

TEST_F(Chain, GrowsWithTheArena) {
    const auto config = std::make_shared<ArenaRewardScalingConfigSO>();
    ArenaRewardScaler::Initialize(config);
    const struct {
        int arena, base;
        bool isFree, isPremium;
        int amount;
    } cases[] = {{3, 100, true, false, 100},    {4, 100, true, false, 120},   {4, 100, false, false, 125},
                 {13, 100, true, false, 290},   {13, 100, false, false, 300}, {13, 100, false, true, 150},
                 {23, 300, false, false, 1450}, {24, 100, false, false, 500}, {40, 100, false, true, 200}};
    for (const auto& c : cases)
        EXPECT_EQ(ArenaRewardScaler::GetScaledAmount(c.base, c.arena, c.isFree, c.isPremium), c.amount) << c.arena;
    for (auto [value, multiple, rounded] : {std::tuple{112.5f, 25, 100}, {137.5f, 25, 150}, {2.5f, 0, 2}})
        EXPECT_EQ(ArenaRewardScaler::RoundToNearest(value, multiple), rounded);
    EXPECT_NEAR(ArenaRewardScaler::GetCurrentMultiplier(false), 1.1905, 1e-4);
    EXPECT_EQ(ArenaRewardScaler::GetScaledAmount(100, true, false), 120);
    for (auto [arena, isFree, amount] : {std::tuple{0, true, 110}, {0, false, 100}, {4, false, 150}})
        EXPECT_EQ(ArenaRewardScaler::GetScaledAmountForArena(110, arena, isFree, false), amount);
    ASSERT_EQ(chain->GetRewardScalingArenaIndex(), 4);
    EXPECT_EQ((ChainOfferRewardData{Coins, 100}.GetScaledAmount(false)), 125);
    EXPECT_EQ(chains[0]->steps[1].GetRewardsSummary(), "25 Gems, 75 Wood");
}

TEST_F(Chain, KnowsTheNextEvent) {
    const auto next = events->GetNextEvent();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->config, chains[1]);
    EXPECT_EQ(next->calendarDaysUntilStart, 6);
    EXPECT_NEAR(events->GetGlobalScheduleTimeRemaining().TotalDays(), 6, 0.01);
    EXPECT_THAT(events->GetActiveEventRemainingTimeFormatted(), testing::StartsWith("5d 2"));
    events->UnregisterEvent(events->GetEvent("A"));
    EXPECT_EQ(events->GetActiveEventRemainingTimeFormatted(), "");

    // Players who are away hear of it in the morning, half an hour after the first reminder.
    auto streak = SceneObject::Create("Streak")->Add<LoginStreakController>();
    streak->Init();
    streak->SaveLastLoginMidnightUtc(LoginStreakController::GetTodayMidnightUtc());
    auto reminders = SceneObject::Create("Reminders")->Add<LocalNotificationController>();
    chains[1]->notificationMessageKey = "notification_treasureHunt";
    reminders->ScheduleNotificationForNextEvent();
    ASSERT_EQ(reminders->scheduled.size(), 1u);
    EXPECT_NEAR((reminders->scheduled[0].fireTime - DeviceClock::Now()).TotalHours(), 6 * 24 + 2.5, 0.01);
}

}  // namespace
