// What a battle earns on the way through the arenas, and that it is paid once.
#include "home/progression/arenas/arena_earnings.h"

#include "home/store/iap/item_data_so.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/game_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "tests/core/game_world.h"

namespace {

class ArenaEarningsTest : public GameWorld {
protected:
    ArenaEarningsTest() { BeginScene(); }

    // As after each battle, and as after a kill.
    void BeginScene() {
        Start<UnitsHolder, SOHolder, CurrencyController, AnalyticsController, GameController, CardController,
              ArenaProgressionController>();
        progress = ArenaProgressionController::Instance();
        money = CurrencyController::Instance();
    }
    int Wood() { return money->GetAmount(CurrencyType::Wood); }
    // Of the tracks, up to these trophies.
    int WoodUpTo(int trophies) {
        int sum = 0;
        for (const ArenaReward* reward : progress->GetRewardsBetweenTrophies(0, trophies)) sum += reward->wood;
        return sum;
    }

    Ref<ArenaProgressionController> progress;
    Ref<CurrencyController> money;
};

TEST_F(ArenaEarningsTest, ArePaidOnceHoweverOftenTheMenuBegins) {
    const int reached = SOHolder::Instance()->GetArenaData(3).maxTrophies - 1;
    ASSERT_GT(WoodUpTo(reached), 0);
    progress->SaveActiveArenaProgressConclusionData({3, 0, reached, false, 0});
    for (int start = 0; start < 3; ++start) {
        BeginScene();
        for (int opening = 0; opening < 2; ++opening) ArenaEarnings::PayLastBattle();
        EXPECT_EQ(Wood(), WoodUpTo(reached));
    }
}

// Trophies beyond the end of an arena may pass the first rewards of the next one.
TEST_F(ArenaEarningsTest, ReachIntoTheNextArena) {
    const ArenaData &done = SOHolder::Instance()->GetArenaData(3), &next = SOHolder::Instance()->GetArenaData(4);
    const int beyond = next.GetRewardThreshold(0) - next.trophiesRequired;
    progress->UpdateHighestTrophyCount(done.maxTrophies - 1);
    progress->UpdateCurrentArenaIndex(4);
    progress->SaveActiveArenaProgressConclusionData({3, done.maxTrophies - 1, done.maxTrophies, true, beyond});
    BeginScene();
    const auto cards = CardController::Instance()->GetUnlockableCardsOnArena(4);
    ArenaEarnings::PayLastBattle();
    EXPECT_EQ(progress->PaidTrophies(), next.GetRewardThreshold(0));
    const ArenaReward& first = next.GetRewards()[0];
    EXPECT_EQ(Wood(), first.wood);
    EXPECT_EQ(money->GetAmount(CurrencyType::Gems), first.gems);
    EXPECT_GT(first.wood + first.gems, 0);
    for (const auto& card : cards) EXPECT_TRUE(card->isUnlocked);
}

TEST_F(ArenaEarningsTest, AreWildCardsWhereTheUnitWasBoughtBefore) {
    Tessaro::Internal::IAP::ItemDataSO::Find("unit_Pirate")->rewards.at(0)->GrantReward(nullptr);
    const int arena = UnitsHolder::Instance()->GetUnitDataById("Pirate")->unlockedAtArenaIndex;
    const int end = SOHolder::Instance()->GetArenaData(arena - 1).maxTrophies;
    progress->UpdateHighestTrophyCount(end - 1);
    progress->UpdateCurrentArenaIndex(arena);
    progress->SaveActiveArenaProgressConclusionData({arena - 1, end - 1, end, true, 0});
    BeginScene();
    ArenaEarnings::PayLastBattle();
    EXPECT_EQ(money->GetAmount(CurrencyType::WildCard), arena * progress->GetWildCardsRewardMultiplier());
}

}  // namespace
