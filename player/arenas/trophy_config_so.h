#pragma once
#include <vector>

// What a battle of an arena is worth between equals.
struct ArenaTrophyItem {
    int baseWin = 30;
    int baseLose = -10;

    ArenaTrophyItem() = default;
    ArenaTrophyItem(int baseWin, int baseLose) : baseWin(baseWin), baseLose(baseLose) {}
    static void Fields(auto& field) {
        field("baseWin", &ArenaTrophyItem::baseWin)("baseLose", &ArenaTrophyItem::baseLose);
    }
};

// How many trophies opponents have, and how many change hands:
// Assets<TrophyConfigSO>::Load("config/trophies").
struct TrophyConfigSO {
    float botTrophyAmountMinMaxOffsetPercentage = 0.3f;  // of the arena's span
    float maxWinOffset = 5;
    float maxLoseOffset = 5;
    int winStreakPivot = 10;     // wins in a row after which most opponents are weaker
    int diffForMaxOffset = 200;  // trophies between the two that make the whole extra
    int finalArenaMaxBotDiff = 100;
    std::vector<ArenaTrophyItem> arenas;

    ArenaTrophyItem GetArena(int arenaIndex) const;

    static void Fields(auto& field) {
        using T = TrophyConfigSO;
        field("botTrophyAmountMinMaxOffsetPercentage", &T::botTrophyAmountMinMaxOffsetPercentage);
        field("maxWinOffset", &T::maxWinOffset)("maxLoseOffset", &T::maxLoseOffset);
        field("winStreakPivot", &T::winStreakPivot)("diffForMaxOffset", &T::diffForMaxOffset);
        field("finalArenaMaxBotDiff", &T::finalArenaMaxBotDiff)("arenas", &T::arenas);
    }
};
