// How strong the next classic opponent is.
#include <numeric>

#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/career/game_controller.h"
#include "player/career/win_lose_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "tests/core/game_world.h"

namespace {

using Indexes = WinLoseController::Indexes;

class Difficulty : public GameWorld {
protected:
    Difficulty() { Begin(); }

    void Begin() {
        Start<CurrencyController, ArenaProgressionController, GameController, UnitsHolder, CardController,
              BotController, WinLoseController>();
        plan = WinLoseController::Instance();
        bot = BotController::Instance();
    }
    Ref<WinLoseController> plan;
    Ref<BotController> bot;
};

TEST_F(Difficulty, SpreadsTheLossesOverTenMatches) {
    const int mostLosses[] = {1, 2, 2, 2, 3, 4};
    for (size_t rate = 0; rate < 6; ++rate) {
        int most = 0;
        for (int i = 0; i < 300; ++i) {
            Indexes matches = WinLoseController::GenerateArray(10, plan->winRateIndexes[rate]);
            EXPECT_EQ(matches[0], 0);
            for (size_t slot = 1; slot < 10; ++slot) EXPECT_FALSE(matches[slot] && matches[slot - 1]);
            most = std::max(most, std::accumulate(matches.begin(), matches.end(), 0));
        }
        EXPECT_EQ(most, mostLosses[rate]);
    }
}

TEST_F(Difficulty, RepeatsAMatchThatWentAgainstThePlan) {
    plan->SetBotIndex(2);
    EXPECT_EQ(std::accumulate(plan->winLoseIndexes.begin(), plan->winLoseIndexes.end(), 0), 1);
    plan->DetectLoss(false);
    EXPECT_EQ(plan->winLoseIndex, 0);
    plan->DetectWin(false);
    EXPECT_EQ(plan->winLoseIndex, 1);
    Begin();
    EXPECT_EQ(plan->winLoseIndex, 1) << "also after a restart";

    plan->winLoseIndex = 6;
    plan->SetBotIndex(3);
    EXPECT_EQ(plan->winLoseIndex, 6) << "a new arena has a new plan, and goes on where the old one was";
    plan->winLoseIndex = 10;
    plan->SetBotIndex(3);
    EXPECT_EQ(plan->winLoseIndex, 0);
}

TEST_F(Difficulty, PicksOpponentsByFormerResults) {
    struct Case {
        Indexes won, lost;
        int slot, lowest, highest;
    };
    const Case cases[] = {{{5}, {}, 0, 2, 5},       {{1}, {}, 0, 0, 1},     {{}, {7, 9}, 1, 7, 10},
                          {{}, {7, 9}, 0, 3, 6},    {{4, 6}, {}, 1, 7, 10}, {{3, 3, 3}, {}, 0, 3, 3},
                          {{}, {8, 8, 8}, 1, 8, 8}, {{}, {0}, 0, 0, 0}};
    for (const Case& each : cases) {
        int lowest = 99, highest = -1;
        for (int i = 0; i < 300; ++i) {
            int index = WinLoseController::PickIndex(each.won, each.lost, each.slot);
            lowest = std::min(lowest, index);
            highest = std::max(highest, index);
        }
        EXPECT_EQ(std::pair(lowest, highest), std::pair(each.lowest, each.highest));
    }
}

TEST_F(Difficulty, GivesEasyMatchesAfterAPurchase) {
    plan->SetBotIndex(2);
    plan->winLoseIndexes = {0, 1, 0, 1, 0, 1, 0, 1, 0, 1};
    plan->winLoseIndex = 9;
    plan->GuaranteeWin();
    EXPECT_EQ(plan->winLoseIndexes[9], 1);
    plan->winLoseIndex = 7;
    plan->GuaranteeWin();
    EXPECT_EQ(plan->winLoseIndexes, (Indexes{0, 1, 0, 1, 0, 1, 0, 0, 0, 0}));
}

TEST_F(Difficulty, FollowsAStrongerDeckSlowly) {
    struct Step {
        float known, real, taken, kept;
    };
    for (Step step : {Step{3, 6, 5, 5}, {8, 6, 6, 8}, {3, 20, 10, 10}, {3, 40, 30, 30}, {3, 4, 4, 4}}) {
        SaveController::Instance()->Save("PreviousAveragePlayerLevel", false, step.known);
        Begin();
        for (auto& card : CardController::Instance()->GetEquippedCards()) card->level = int(step.real) - 1;
        EXPECT_EQ(plan->GetAveragePlayerLevel(), step.taken);
        EXPECT_EQ(SaveController::Instance()->Load<float>("PreviousAveragePlayerLevel", false), step.kept);
    }
}

TEST_F(Difficulty, RemembersTheDeckOfTheFirstBattle) {
    const float level = plan->GetAveragePlayerLevel();
    EXPECT_EQ(SaveController::Instance()->Load<float>("PreviousAveragePlayerLevel", false, -1), level);
}

TEST_F(Difficulty, LiesBetweenTwoRowsOfTheTable) {
    BotSettings weak{
        .eloRange = 0, .aimingOffset = 6, .castleUpgradeRandomness = {1, 2}, .explosionDistanceFakeFactor = -1};
    BotSettings strong{
        .eloRange = 100, .aimingOffset = 2, .castleUpgradeRandomness = {3, 4}, .explosionDistanceFakeFactor = 2};
    bot->botSettings = {weak, strong};
    bot->SetBotData(50);
    EXPECT_EQ(bot->aimingOffset, 4);
    EXPECT_EQ(bot->castleUpgradeRandomness, Vec2(1, 2));
    bot->SetBotData(1000);
    EXPECT_EQ(bot->aimingOffset, 2);
    EXPECT_EQ(bot->ExplosionDistanceFakeFactor(), 1.13f);
    bot->SetBotData(0);
    EXPECT_EQ(bot->ExplosionDistanceFakeFactor(), 0);
}

}  // namespace
