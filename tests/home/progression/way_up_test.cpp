// What the game's own tables put on a player's way: it must never be long until the next thing.
#include <gmock/gmock.h>

#include <set>

#include "home/progression/cards/chest_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/streak/login_streak_controller.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/arenas/rank_controller.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/projectile_castle_part_controller.h"
#include "player/catalogue/so_holder.h"
#include "player/catalogue/unit_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
#include "player/utilities/utilities_controller.h"
#include "tests/core/game_world.h"

namespace {

class WayUp : public GameWorld {
protected:
    WayUp() {
        Start<UnitsHolder, SOHolder, CurrencyController, CardController, ArenaProgressionController, ChestController,
              ForgePassController, UtilitiesController, ForgeController, LoginStreakController, RankController>();
    }
    int Arenas() const { return int(SOHolder::Instance()->GetArenas().size()); }
};

// Each new unit gets an entrance of its own after the battle, and that shows one.
TEST_F(WayUp, MeetsOneUnitInEachArena) {
    for (int arena = 1; arena < Arenas(); ++arena)
        EXPECT_EQ(CardController::Instance()->GetUnlockableCardsOnArena(arena).size(), 1u) << arena;
}

TEST_F(WayUp, EndsEachWeekOfTheCalendarWithAUnitThatNoArenaBrings) {
    std::set<std::string> units;
    for (const auto& week : LoginStreakController::Instance()->allDaysCollections) {
        EXPECT_EQ(week.loginStreakItemData.back().type, LoginStreakRewardType::Unit) << week.name;
        const auto unit = UnitsHolder::Instance()->GetUnitDataById(week.idUnitFinalReward);
        ASSERT_TRUE(unit) << week.name;
        EXPECT_TRUE(unit->isUnlockedInLoginStreak && unit->unlockedAtArenaIndex < 0) << unit->cardID;
        EXPECT_TRUE(units.insert(unit->cardID).second) << unit->cardID << " comes twice";
    }
}

TEST_F(WayUp, FindsPiecesOfUnitsThatAreThere) {
    for (const ArenaData& arena : SOHolder::Instance()->GetArenas())
        for (const ArenaReward& reward : arena.GetRewards()) {
            if (reward.rewardType != RewardType::CardPieces) continue;
            const auto unit = UnitsHolder::Instance()->GetUnitDataByIndex(reward.cardUnitId);
            EXPECT_THAT(unit->unlockedAtArenaIndex, testing::AllOf(testing::Ge(0), testing::Le(arena.arenaIndex)))
                << unit->cardID << " in arena " << arena.arenaIndex;
        }
}

// A new arena, or at least a new rank.
TEST_F(WayUp, IsNeverFarFromTheNextHonour) {
    std::set<int> honours;
    for (const ArenaData& arena : SOHolder::Instance()->GetArenas()) honours.insert(arena.trophiesRequired);
    for (const RankData& rank : RankController::Instance()->ranks) honours.insert(rank.trophiesNeededToRankUp);
    honours.erase(*honours.rbegin());  // nobody is promoted from the last rank
    for (auto next = std::next(honours.begin()); next != honours.end(); ++next)
        EXPECT_LE(*next - *std::prev(next), 300) << "up to " << *next;
}

// Walls take from a blast what a soldier's levels add to it. When they get ahead, late battles are never decided.
TEST_F(WayUp, LetsSoldiersKeepUpWithWalls) {
    constexpr int won = 8, lost = 4, blocks = 20, soldiers = 4;  // in each arena, and who is paid for
    auto cards = CardController::Instance();
    int coins = 0, wood = 0, wall = 1, level = 0;
    const auto walls = [&] { return blocks * CastleBuildingController::GetUpgradeWoodPrice(wall - 1); };
    const auto training = [&] { return soldiers * cards->GetRequiredCoinForUpgrade(level); };
    for (const ArenaData& arena : SOHolder::Instance()->GetArenas()) {
        coins += won * arena.GetCoinsReward(true) + lost * arena.GetCoinsReward(false);
        wood += won * arena.GetWoodReward(true) + lost * arena.GetWoodReward(false);
        for (; wood >= walls() && coins >= 3 * walls(); ++wall) wood -= walls(), coins -= 3 * walls();
        for (; coins >= training(); ++level) coins -= training();
        const float reach = UnitsHolder::GetExplosionDistanceByLevel(1, level);
        EXPECT_GT(reach * ProjectileCastlePartController::GetExplosionFactor(wall), 0.6f)
            << "soldiers of level " << level + 1 << " at walls of level " << wall << " in arena " << arena.arenaIndex;
    }
}

// New things bring nothing more to who has the pass. Most levels must, from the first on.
TEST_F(WayUp, GetsMoreFromTheForgeWithThePass) {
    auto forge = ForgeController::Instance();
    for (int first = 1; first <= 55; first += 6) {
        int better = 0, chests = 0;
        for (int level = first; level < first + 6; ++level) {
            better += forge->GetPassRewardAmountForLevel(level) > 0;
            chests += forge->GetRewardTypeForLevel(level) == ForgeRewardType::Chest;
            EXPECT_LE(ForgeRewardsManager::GetHelpersForLevel(level).size() +
                          ForgeRewardsManager::GetWheelsForLevel(level).size(),
                      1u)
                << level;
        }
        EXPECT_GE(better, 4) << "from level " << first;
        EXPECT_GE(chests, 1) << "from level " << first;
    }
}

}  // namespace
