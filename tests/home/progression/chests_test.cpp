// What comes out of chests, and who gets it.
#include <numeric>

#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/chest_reward_manager.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "tests/core/game_world.h"

namespace {

using enum Chests::ChestType;

class ChestRoom : public GameWorld {
protected:
    ChestRoom() { Begin(); }
    void Begin() {
        Start<CurrencyController, ArenaProgressionController, UnitsHolder, CardController, TutorialController,
              ChestController, DailyWinRewardsController>();
        TutorialController::Instance()->tutorialIndex = TutorialController::LastStep + 1;
        chests = ChestController::Instance();
        cards = CardController::Instance();
        money = CurrencyController::Instance();
        chests->SetRandom(std::make_shared<RandomSource>(7));
    }
    void Fill(std::vector<Chests::ChestRewardsRow> rows) {
        auto table = std::make_shared<Chests::ChestRewardsDatabase>();
        table->sheets = {{Gold, std::move(rows)}};
        chests->chestRewards = table;
    }
    static int Sum(const std::vector<int>& shares) { return std::accumulate(shares.begin(), shares.end(), 0); }

    Ref<ChestController> chests;
    Ref<CardController> cards;
    Ref<CurrencyController> money;
};

TEST_F(ChestRoom, SharesPiecesFairly) {
    for (int chest = 0; chest < 300; ++chest) {
        const auto shares = chests->AllocatePieces(10, 3);
        EXPECT_EQ(Sum(shares), 10);
        for (int share : shares) EXPECT_TRUE(share >= 2 && share <= 4) << share;
        EXPECT_EQ(Sum(chests->AllocatePieces(2, 3)), 2);
        EXPECT_EQ(Sum(chests->RoundRobinRandomFromZero(11, 4)), 11);
    }
    EXPECT_EQ(chests->AllocatePieces(0, 2), (std::vector<int>{0, 0}));
    EXPECT_TRUE(chests->AllocatePieces(5, 0).empty());
}

TEST_F(ChestRoom, FavoursCardsThatLagBehind) {
    const CardPieces totals{{"Ahead", 99}, {"Behind", 0}};
    const auto timesBehind = [&] {
        int times = 0;
        for (int i = 0; i < 500; ++i) times += chests->SelectUniqueCards(totals, 1).front() == "Behind";
        return times;
    };
    EXPECT_GT(timesBehind(), 470);
    chests->SetWeightExponent(0);
    EXPECT_NEAR(timesBehind(), 250, 70);
    EXPECT_EQ(chests->SelectUniqueCards(totals, 5), (std::vector<std::string>{"Ahead", "Behind"}));
}

// A chest of an arena that the table doesn't know would be empty.
TEST_F(ChestRoom, KnowsEachArena) {
    const auto database = ArenaDatabase::Load();
    ChestRewardSummary chest;
    for (const ArenaData& arena : database->arenas)
        for (const auto& sheet : chests->chestRewards->sheets)
            EXPECT_TRUE(chests->TryGetRewardSummary(sheet.chestType, arena.arenaIndex, chest))
                << NameOf(sheet.chestType) << " chest in config/chests.json, arena " << arena.arenaIndex;
}

TEST_F(ChestRoom, PaysAndKeepsWhatCameOut) {
    Fill({{0, Gold, 12, 2, 6, 90}});
    const int coins = money->GetAmount(CurrencyType::Coin);
    chests->OpenChest(Gold, 0);
    EXPECT_EQ(money->GetAmount(CurrencyType::Coin), coins + 90);
    EXPECT_EQ(money->GetShownAmount(CurrencyType::Coin), coins) << "the coins are still to fly";
    const auto rewards = chests->Rewards();
    ASSERT_EQ(rewards->openedChestResults.size(), 1u);
    int pieces = 0;
    for (const auto& [id, count] : rewards->openedChestResults[0].Cards) {
        EXPECT_EQ(cards->GetUnitCardData(id)->unusedPieces, count);
        pieces += count;
    }
    EXPECT_EQ(pieces, 12);
    chests->OpenChest(Bronze, 0);
    EXPECT_EQ(rewards->openedChestResults.size(), 1u) << "nobody has filled that one";
}

TEST_F(ChestRoom, TurnsPiecesWithoutRoomIntoWildCards) {
    Fill({{0, Gold, 10, 2, 5, 0}});
    for (const auto& card : cards->GetUnlockedCards()) card->totalPieces = cards->maxTotalPieces - 2;
    const int wild = money->GetAmount(CurrencyType::WildCard);
    chests->OpenChest(Gold, 0);
    EXPECT_EQ(chests->Rewards()->openedChestResults[0].WildCards, 6);
    EXPECT_EQ(money->GetAmount(CurrencyType::WildCard), wild + 6);
}

TEST_F(ChestRoom, GivesBeginnersTheSameCard) {
    Fill({{0, Gold, 50, 2, 25, 40}});
    TutorialController::Instance()->tutorialIndex = 3;
    chests->OpenChest(Gold, 0);
    EXPECT_EQ(chests->Rewards()->openedChestResults[0].Cards, (CardPieces{{"Wrecker", 3}}));
    EXPECT_EQ(cards->GetUnitCardData("Wrecker")->unusedPieces, 3);
}

TEST_F(ChestRoom, EveryChestOfTheGameHoldsSomethingInEveryArena) {
    for (int type = 0; type <= int(Legendary); ++type)
        for (int arena = 0; arena < 25; ++arena) {
            EXPECT_GT(chests->GetCardsCount(Chests::ChestType(type), arena), 0) << type << " in " << arena;
            EXPECT_GT(chests->GetGold(Chests::ChestType(type), arena), 0) << type << " in " << arena;
        }
}

TEST_F(ChestRoom, WinsOfADayPayFiveChests) {
    auto days = DailyWinRewardsController::Instance();
    EXPECT_FALSE(days->OnMatchEnded(false));
    for (int win = 0; win < 5; ++win) EXPECT_TRUE(days->OnMatchEnded(true));
    EXPECT_FALSE(days->OnMatchEnded(true));
    EXPECT_EQ(chests->Rewards()->openedChestTypes.size(), 5u);

    Begin();
    days = DailyWinRewardsController::Instance();
    EXPECT_FALSE(days->OnMatchEnded(true)) << "also after a restart";
    days->ForceImmediateReset();
    EXPECT_EQ(days->currentSequence, 2);
    EXPECT_TRUE(days->OnMatchEnded(true));
    days->lastResetLocalDate = "2001-01-01";
    EXPECT_TRUE(days->OnMatchEnded(true));
    EXPECT_EQ(days->currentSequence, 1);
    EXPECT_EQ(days->claimedToday, 1);
}

}  // namespace
