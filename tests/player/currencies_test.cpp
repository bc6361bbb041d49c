// What the player owns, what the counters show meanwhile, and what survives a restart.
#include <limits>

#include "engine/data/assets.h"
#include "player/career/win_lose_controller.h"
#include "player/purse/currency_controller.h"
#include "player/purse/economy_scaler.h"
#include "tests/core/game_world.h"

namespace {

using enum CurrencyType;
using enum PlacementType;

class Currencies : public GameWorld {
protected:
    Currencies() { StartWith(Coin, 100); }

    void StartWith(CurrencyType type, int amount) {
        Start<CurrencyController>();
        money = CurrencyController::Instance();
        money->ChangeAmount(type, amount, None);
    }

    Ref<CurrencyController> money;
};

TEST_F(Currencies, ShowRewardsOnceTheyHaveLanded) {
    std::vector<int> shown;
    money->onShownChanged.Add(money, [&](CurrencyType, int amount) { shown.push_back(amount); });
    money->ChangeAmount(Coin, 10, Quest_Reward, true, "a");
    money->ChangeAmount(Coin, 20, Quest_Reward, true, "b");
    EXPECT_TRUE(shown.empty());
    money->UpdateShown(Coin, "b");
    EXPECT_EQ(shown, std::vector{120});

    // Spent while a reward is in the air: it must not show twice.
    money->ChangeAmount(Coin, -50, Castle_Buy);
    EXPECT_EQ(money->GetShownAmount(Coin), 80);
    money->UpdateShown(Coin, "a");
    EXPECT_EQ(money->GetShownAmount(Coin), 80);
    EXPECT_EQ(money->GetAmount(Coin), 80);
}

TEST_F(Currencies, LandOneAfterAnotherUnderOneName) {
    money->ChangeAmount(Coin, 10, Match_Reward_Won, true, "win");
    money->ChangeAmount(Coin, 20, Match_Reward_Won, true, "win");
    EXPECT_EQ(money->GetValueInQueue(Coin, "win"), 10);
    money->UpdateShown(Coin, "win");
    EXPECT_EQ(money->GetShownAmount(Coin), 110);
    money->UpdateAllShownToActual();
    EXPECT_EQ(money->GetShownAmount(Coin), 130);
    EXPECT_EQ(money->GetValueInQueue(Coin, "win"), 0);
}

TEST_F(Currencies, PayAllOfAPriceOrNothing) {
    std::vector<CurrencyType> missing;
    money->onMissing.Add(money, [&](CurrencyType type) { missing.push_back(type); });
    EXPECT_FALSE(money->Pay({.coins = 60, .gems = 5}, Castle_Upgrade));
    EXPECT_EQ(missing, std::vector{Gems});
    EXPECT_EQ(money->GetAmount(Coin), 100);
    money->ChangeAmount(Gems, 5, None);
    EXPECT_TRUE(money->Pay({.coins = 60, .gems = 5}, Castle_Upgrade));
    EXPECT_FALSE(money->Pay({.coins = 60}, Castle_Upgrade));
    EXPECT_EQ(missing, (std::vector{Gems, Coin}));
    EXPECT_EQ(std::pair(money->GetAmount(Coin), money->GetAmount(Gems)), std::pair(40, 0));
}

TEST_F(Currencies, KeepADoubleClickFromPayingTwice) {
    EXPECT_TRUE(money->Pay({.coins = 40}, Castle_Upgrade));
    Frames(5, 0.1);
    EXPECT_FALSE(money->Pay({.coins = 40}, Castle_Upgrade));
    EXPECT_TRUE(money->Pay({}, Unit_Upgrade)) << "a video has paid already, and is gone";
    Frames(7, 0.1);
    EXPECT_TRUE(money->Pay({.coins = 40}, Castle_Upgrade));
    EXPECT_EQ(money->GetAmount(Coin), 20);
}

TEST_F(Currencies, AreSavedAtOnceInTheirEnvelopes) {
    money->ChangeAmount(Gems, -30, Unit_UnlockWithGems);
    money->ChangeAmount(Wood, 7, Chest_Reward, true, "chest");
    EXPECT_NE(saves->GetString("Wood").find("computeData"), std::string::npos);
    Start<CurrencyController>();
    money = CurrencyController::Instance();
    EXPECT_EQ(money->GetAmount(Coin), 100);
    EXPECT_EQ(money->GetAmount(Gems), -30);
    EXPECT_EQ(money->GetShownAmount(Wood), 7);
}

TEST_F(Currencies, StopAtTheLargestNumber) {
    money->ChangeAmount(Coin, std::numeric_limits<int>::max(), None);
    EXPECT_EQ(money->GetAmount(Coin), std::numeric_limits<int>::max());
    money->ChangeAmount(Coin, -1, None);
    EXPECT_EQ(money->GetAmount(Coin), std::numeric_limits<int>::max() - 1);
}

TEST_F(Currencies, MakeTheNextOpponentsEasierAfterSomePurchases) {
    saves->Save("WinLoseIndexes", std::vector<int>(10, 1), false);
    Start<CurrencyController, WinLoseController>();
    auto plan = WinLoseController::Instance();
    plan->winLoseIndexes.assign(10, 1);
    CurrencyController::Instance()->ChangeAmount(Gems, 100, Store_Gems_6);
    EXPECT_EQ(plan->winLoseIndexes[0], 1);
    CurrencyController::Instance()->ChangeAmount(Gems, 100, Store_Gems_5);
    EXPECT_EQ(plan->winLoseIndexes[0], 0);
}

struct Reward {
    CurrencyType currency;
    int amount, arena, scaled;
    friend void PrintTo(const Reward& reward, std::ostream* out) {
        *out << reward.amount << NameOf(reward.currency) << "_arena" << reward.arena;
    }
};

class Scaling : public WorldTest, public testing::WithParamInterface<Reward> {
protected:
    Scaling() { EconomyScaler::Initialize(std::make_shared<EconomyScalingConfigSO>()); }
    ~Scaling() override { RestartProcess(); }
};

TEST_P(Scaling, GrowsWithTheArena) {
    auto [currency, amount, arena, scaled] = GetParam();
    EXPECT_EQ(EconomyScaler::ScaleForced(amount, currency, arena), scaled);
    EconomyScaler::SetDebugNewEconomyOverride(false);
    EXPECT_EQ(EconomyScaler::Scale(amount, currency, arena), amount);
    EconomyScaler::SetDebugNewEconomyOverride(true);
    EXPECT_EQ(EconomyScaler::Scale(amount, currency, arena), scaled);
}

INSTANTIATE_TEST_SUITE_P(Rewards, Scaling,
                         testing::Values(Reward{Coin, 37, 12, 85}, Reward{Wood, 25, 20, 120}, Reward{Gems, 25, 13, 35},
                                         Reward{Coin, 0, 3, 5}, Reward{Coin, 12, 0, 10}, Reward{Coin, 100, 10, 200},
                                         Reward{Wood, 50, 10, 160}, Reward{Gems, 3, 30, 5}));

TEST_F(WorldTest, TheGamesOwnScalingTableCoversEveryCurrency) {
    auto table = Assets<EconomyScalingConfigSO>::Load("config/economy_scaling");
    for (CurrencyType type : {Coin, Wood, Gems, WildCard}) {
        ASSERT_TRUE(table->GetEntry(type));
        EXPECT_EQ(table->GetMultiplier(type, 0), 1);
        EXPECT_GT(table->GetMultiplier(type, table->lastArenaIndex), 1);
    }
}

}  // namespace
