// The opponent's trophies, and what a battle is worth.
#include <gtest/gtest.h>

#include "engine/math/random.h"
#include "home/result/enemy_trophy_selector.h"
#include "player/arenas/arena_data.h"

namespace {

const ArenaData arena{.trophiesRequired = 300, .maxTrophies = 600},
    lastArena{.trophiesRequired = 6000, .maxTrophies = -1};

struct Match {
    const char* what;
    bool won;
    int player, opponent, change;
};

TEST(Trophies, ChangeByTheStrengthOfTheOpponent) {
    const Match matches[] = {
        {"equals", true, 450, 450, 30},
        {"equals", false, 450, 450, 10},
        {"a win over somebody stronger", true, 450, 550, 32},
        {"a loss to somebody stronger", false, 450, 550, 8},
        {"a win over somebody far weaker", true, 650, 400, 25},
        {"a loss to somebody far weaker", false, 650, 400, 15},
        {"nothing to lose", false, 300, 500, 0},
        {"little to lose", false, 304, 304, 4},
    };
    for (const Match& match : matches)
        EXPECT_EQ(
            EnemyTrophySelector::CalculateTrophyChangeInternal(match.won, {}, arena, {}, match.player, match.opponent)
                .amount,
            match.change)
            << match.what;
}

// How many of a thousand opponents have fewer trophies than the player.
int Weaker(const ArenaData& in, int player, int streak, int lowest, int highest) {
    int weaker = 0;
    for (int i = 0; i < 1000; ++i) {
        int drawn = EnemyTrophySelector::GenerateEnemyTrophies({}, in, player, streak);
        EXPECT_GE(drawn, lowest);
        EXPECT_LE(drawn, highest);
        weaker += drawn < player;
    }
    return weaker;
}

TEST(Trophies, OfOpponentsLieNearThePlayersOwn) {
    Random::Seed(5);
    EXPECT_NEAR(Weaker(arena, 450, 0, 360, 540), 500, 60);
    EXPECT_NEAR(Weaker(arena, 450, 10, 360, 540), 850, 60) << "winners meet weaker ones";
    EXPECT_NEAR(Weaker(arena, 450, -10, 360, 540), 500, 60);
    EXPECT_EQ(Weaker(arena, 300, 10, 300, 390), 0) << "nobody is below the arena";
    Weaker(lastArena, 6010, 0, 6000, 6110);
    EnemyTrophySelector::ClearCurrentMatchEnemyTrophies();
}

}  // namespace
