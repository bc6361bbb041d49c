#pragma once
#include "engine/base/class_state.h"
#include "player/arenas/trophy_config_so.h"

struct ArenaData;

// Makes up the opponent's trophies when a match is found, and says at its end how many the
// player wins or loses: more against a stronger opponent.
class EnemyTrophySelector {
public:
    struct Change {
        int amount = 0;  // without a sign
        int base = 0;
        int extra = 0;
        float difference = 0;  // 0 = equals, 1 = worlds apart
    };

    static int GetEnemyTrophies();
    static int GenerateEnemyTrophies(const TrophyConfigSO& config, const ArenaData& arenaData, int playerTrophies,
                                     int winStreak);

    // -1 while there is no match.
    static int GetCurrentMatchEnemyTrophies() { return *currentMatchEnemyTrophies; }
    static void SetCurrentMatchEnemyTrophies(int trophies) { *currentMatchEnemyTrophies = trophies; }
    static void ClearCurrentMatchEnemyTrophies() { *currentMatchEnemyTrophies = -1; }

    static int CalculateTrophyChange(bool won);
    static Change CalculateTrophyChangeInternal(bool won, const TrophyConfigSO& config, const ArenaData& arenaData,
                                                const ArenaTrophyItem& arenaItem, int playerTrophies, int botTrophies);

private:
    static inline ClassState<int> currentMatchEnemyTrophies{-1};
};
