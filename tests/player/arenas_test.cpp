// The way up: where rewards lie, and that the game's own arenas fit together.
#include "player/arenas/arena_data.h"
#include "player/arenas/arena_database.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/so_holder.h"
#include "tests/core/game_world.h"

namespace {

struct Track {
    const char* what;
    int arenaIndex, trophiesRequired, maxTrophies, rewards;
    std::vector<int> thresholds;
};

TEST(ArenaTracks, PlaceTheirRewards) {
    const Track tracks[] = {
        {"the usual pattern", 5, 1000, 1300, 5, {1025, 1100, 1150, 1200, 1250}},
        {"a wider one by its number", 15, 4000, 4400, 5, {4040, 4140, 4205, 4270, 4335}},
        {"cut at the end", 15, 4000, 4300, 5, {4040, 4140, 4205, 4270, 4299}},
        {"a wider one by its trophies", 12, 3600, 4000, 2, {3640, 3740}},
        {"the first arena", 0, 0, 100, 3, {50, 50, 50}},
        {"the second", 1, 100, 300, 2, {125, 200}},
        {"no end", 24, 6000, -1, 6, {6040, 6140, 6205, 6270, 6335, 6335}},
        {"one trophy wide", 7, 10, 11, 2, {10, 10}},
        {"nothing to win", 7, 10, 300, 0, {}},
    };
    for (const Track& track : tracks) {
        ArenaData arena{.arenaIndex = track.arenaIndex,
                        .trophiesRequired = track.trophiesRequired,
                        .maxTrophies = track.maxTrophies,
                        .rewardsPerArena = track.rewards};
        EXPECT_EQ(arena.GetAllRewardThresholds(), track.thresholds) << track.what;
    }
    EXPECT_THROW((void)ArenaData{.rewardsPerArena = 3}.GetRewardThreshold(3), std::out_of_range);
}

class Arenas : public GameWorld {
protected:
    Arenas() {
        Start<SOHolder, ArenaProgressionController>();
        trophies = ArenaProgressionController::Instance();
    }
    Ref<ArenaProgressionController> trophies;
};

TEST_F(Arenas, FollowEachOtherWithoutAGap) {
    auto& arenas = SOHolder::Instance()->GetArenas();
    ASSERT_GT(arenas.size(), 10u);
    for (size_t i = 0; i < arenas.size(); ++i) {
        const ArenaData& arena = arenas[i];
        bool isLast = i + 1 == arenas.size();
        EXPECT_EQ(arena.arenaIndex, int(i));
        EXPECT_EQ(arena.maxTrophies, isLast ? -1 : arenas[i + 1].trophiesRequired);
        EXPECT_GE(int(arena.GetRewards().size()), arena.rewardsPerArena);
        auto thresholds = arena.GetAllRewardThresholds();
        EXPECT_TRUE(std::ranges::is_sorted(thresholds));
        EXPECT_GT(arena.GetCoinsReward(true), arena.GetCoinsReward(false));
    }
}

TEST_F(Arenas, PayEachRewardOnTheWay) {
    auto& arenas = SOHolder::Instance()->GetArenas();
    const ArenaReward *first = &arenas[0].GetRewards()[0], *second = &arenas[1].GetRewards()[0];
    using Rewards = std::vector<const ArenaReward*>;
    EXPECT_EQ(trophies->GetRewardsBetweenTrophies(49, 50), Rewards{first});
    EXPECT_EQ(trophies->GetRewardsBetweenTrophies(50, 124), Rewards{});
    EXPECT_EQ(trophies->GetRewardsBetweenTrophies(20, 125), (Rewards{first, second}));
    EXPECT_EQ(trophies->GetRewardsBetweenTrophies(125, 20), Rewards{});
    trophies->highestTrophyCount = 199;
    EXPECT_EQ(trophies->NumberOfReceivedRewardsInArena(1), 1);
    trophies->highestTrophyCount = 100000;
    EXPECT_EQ(trophies->NumberOfReceivedRewardsInArena(1), 2);
    EXPECT_EQ(trophies->NumberOfReceivedRewardsInArena(int(arenas.size()) - 1), 0);
}

// A player who was in the last one goes on in the one before it.
TEST_F(Arenas, MayBeTakenOutAgain) {
    const int count = int(SOHolder::Instance()->GetArenas().size());
    trophies->UpdateCurrentArenaIndex(count);
    trophies->LoadFromSave();
    EXPECT_EQ(trophies->GetCurrentArenaIndex(), count - 1);
}

TEST_F(Arenas, ChangeWithTheNextVisitOfTheMenu) {
    trophies->UpdateCurrentArenaIndex(3);
    trophies->UpdateHighestTrophyCount(700);
    trophies->SaveActiveArenaProgressConclusionData({2, 590, 600, true, 20});
    EXPECT_EQ(trophies->GetCurrentArenaIndex(), 0) << "the battle just played was in the first";
    EXPECT_EQ(trophies->GetHighestTrophyCount(), 0);
    trophies->LoadFromSave();
    EXPECT_EQ(trophies->GetCurrentArenaIndex(), 3);
    EXPECT_EQ(trophies->GetHighestTrophyCount(), 700);
    EXPECT_EQ(trophies->GetActiveArenaProgressConclusionData().extraTrophies, 20);
    trophies->ResetActiveArenaProgressConclusionData();
    EXPECT_FALSE(trophies->GetActiveArenaProgressConclusionData().IsEmpty()) << "the menu still shows it";
    trophies->LoadFromSave();
    EXPECT_TRUE(trophies->GetActiveArenaProgressConclusionData().IsEmpty());
}

}  // namespace
